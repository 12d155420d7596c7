#pragma once

// A booster: its picture, how many of it the player has, and whether it is switched on. A tap asks the server to switch
// it on or off. The answer changes the account, and the page with this widget then calls RefreshItem().

#include <functional>

#include "assets/ResourceManager.h"
#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

struct CRefGameItem;

class UIConsumItemInfo : public MonoBehaviourObject {
public:
    // --- set in the template ---
    EConsumableItemEffectType m_EffectType = EConsumableItemEffectType::None;  // which boosters it shows
    Ref<SceneObject> m_objOn, m_objOff;
    Ref<UILabel> m_labelCount;
    std::vector<Ref<UITexture>> m_texIcons;
    FIELDS(UIConsumItemInfo, m_EffectType, m_objOn, m_objOff, m_labelCount, m_texIcons)

    // Set by the page: called on a tap, returns whether the tap may switch the booster. It can also explain the
    // booster. While it is not set, taps do nothing.
    std::function<bool(const UIConsumItemInfo&)> OnTap;

    void SetData(const CRefGameItem* row);  // null: nothing changes
    void RefreshItem();
    void SetVisibleOn(bool isOn);  // called directly for an opponent's booster

    EConsumableItemEffectType EffectType() const { return m_EffectType; }
    const CRefGameItem* RefData() const { return m_RefData; }
    int32_t ConsumItemID() const;
    bool isToggle() const { return m_isToggle; }

    void awake() override;
    void start() override;

private:
    void tap();
    void OnCompleteTexture(bool isDefault, const std::string& name, AssetEnum type, const AssetObject& icon);

    const CRefGameItem* m_RefData = nullptr;
    int32_t m_Amount = 0;
    bool m_isToggle = false;
};

}  // namespace archery
