#pragma once

// An object tree as a text that people edit (*.obj.json): panels, prefabs and scenes alike.
//
//   {"format": 1, "name": "PanelPopupExit", "active": false, "layer": "GUI", "tag": "",
//    "pos": [0,0,0], "rot": [0,0,0], "scale": [1,1,1],
//    "components": [{"type": "UIPanel", "data": {"depth": 10}},
//                   {"type": "PanelPopupExit", "data": {"m_btnYes": "#Frame/Yes"}}],
//    "children": [{"name": "Frame", "use": "UI/Common/Frame",
//                  "set": {"Title/UILabel.term": "Exit_Title", "Object.pos": [0, 40, 0]},
//                  "children": [...]}]}
//
// "use" builds another document ("own:Part" of the same bundle) in place; "set" then overrides its fields by "child
// path/Component.field"
// ("Object" stands for the object's own active, pos, rot, scale, name, tag, layer). References start from
// the root of the document that states them. A scene is {"format": 1, "roots": [...]}.
// Whatever is wrong is logged with file and place, and the rest is built.

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "engine/object/Resources.h"
#include "engine/object/SceneObject.h"

namespace engine {

class ObjectDocument : public Asset {
public:
    ObjectDocument(json::value source, std::string path);

    // The document's object under the parent, switched off; nothing for a scene.
    SceneObject* build(SceneObject* parent) const;
    // All roots of a scene, still switched off, each with the state it asks for.
    struct Root {
        Ref<SceneObject> object;
        bool isActive;
    };
    std::vector<Root> buildRoots() const;

    // Whoever needs the document now asks from within it.
    static bool isUnderway(const std::string& path);

    // How many messages building has caused so far, for checks.
    static int problemCount();

private:
    class Builder;
    json::value m_source;
    std::string m_path;
    Ref<AssetStore> m_store;  // that it came from
};

}  // namespace engine
