#pragma once

// A tree of scene objects as a text that people edit (*.obj.json): panels, prefabs and scenes alike.
//
//   {"format": 1, "name": "PanelPopupExit", "active": false, "layer": "GUI", "tag": "",
//    "pos": [0,0,0], "rot": [0,0,0], "scale": [1,1,1],
//    "components": [{"type": "UIPanel", "data": {"depth": 10}},
//                   {"type": "PanelPopupExit", "data": {"m_btnYes": "#Frame/Yes"}}],
//    "children": [{"name": "Frame", "use": "UI/Common/Frame",
//                  "set": {"Title/UILabel.term": "Exit_Title", "Object.pos": [0, 40, 0]},
//                  "children": [...]}]}
//
// "use" inserts another document here ("own:Part": from the same bundle). "set" then overrides fields in it, named by
// "child path/Component.field"; the component "Object" stands for the object's own active, pos, rot, scale, name, tag
// and layer. References start from the root of the document that contains them. Errors are logged with file and place,
// and the rest is built. A scene is {"format": 1, "roots": [...]}.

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

    // Builds the document's object below the parent, inactive. For scenes call buildRoots().
    SceneObject* build(SceneObject* parent) const;
    // Builds all root objects of a scene. They are still inactive; isActive tells which ones the scene wants active.
    struct Root {
        Ref<SceneObject> object;
        bool isActive;
    };
    std::vector<Root> buildRoots() const;

    // Whether the document is being built right now. If so, a request for it means that it contains itself.
    static bool isBeingBuilt(const std::string& path);

    // Number of errors logged while building, since the start; for checks.
    static int problemCount();

private:
    class Builder;
    json::value m_source;
    std::string m_path;
    Ref<AssetStore> m_store;  // the store that it was loaded from
};

}  // namespace engine
