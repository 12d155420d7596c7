/*
 * Tells the resources how to turn file contents into textures, fonts and atlases, then adds the
 * interface components to the given registry under their class names. The asset kinds go to the
 * shared resources(), not to the registry that was passed in.
 */
#include "engine/ui/UIComponents.h"

#include <stdexcept>

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/SpringPanel.h"
#include "engine/ui/SpringPosition.h"
#include "engine/ui/UIButton.h"
#include "engine/ui/UICenterOnChild.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollBar.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UISlider.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITable.h"
#include "engine/ui/UITexture.h"

namespace engine {

static void registerAssets(Resources& resources) {
    // Each kind pairs its file endings with a function that builds the asset from the file's bytes
    // and name.
    resources.addKind<Texture>({".png", ".jpg"}, [](const std::string& bytes, const std::string& name) {
        return Texture::decode(bytes, name);
    });
    resources.setStandIn<Texture>(Texture::missing());
    resources.addKind<Font>({".ttf", ".otf"},
                            [](const std::string& bytes, const std::string& name) { return Font::load(bytes, name); });
    resources.addKind<UIAtlas>({".atlas.json"}, [](const std::string& bytes, const std::string& name) {
        return UIAtlas::read(parseJson(bytes), name);
    });
}

void registerUiComponents(ComponentRegistry& registry) {
    registerAssets(resources());
    // UIContainer is absent because its arrange() is pure virtual, so only the classes derived
    // from it can be created. The string and the type are written separately and have to be kept
    // equal by hand.
    registry.add<SpringPanel>("SpringPanel");
    registry.add<SpringPosition>("SpringPosition");
    registry.add<UIButton>("UIButton");
    registry.add<UICenterOnChild>("UICenterOnChild");
    registry.add<UICollider>("UICollider");
    registry.add<UIGrid>("UIGrid");
    registry.add<UIInput>("UIInput");
    registry.add<UILabel>("UILabel");
    registry.add<UIPanel>("UIPanel");
    registry.add<UIProgressBar>("UIProgressBar");
    registry.add<UIRoot>("UIRoot");
    registry.add<UIScrollBar>("UIScrollBar");
    registry.add<UIScrollView>("UIScrollView");
    registry.add<UISlider>("UISlider");
    registry.add<UISprite>("UISprite");
    registry.add<UITable>("UITable");
    registry.add<UITexture>("UITexture");
}

}  // namespace engine
