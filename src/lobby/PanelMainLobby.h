#pragma once

#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "ui/UIPopupPanel.h"

namespace archery {

// The lobby's home page: who plays, what they own, and the bow in their hand.
class PanelMainLobby : public UIPopupPanel {
public:
    Ref<UILabel> m_labelNickName, m_labelLevel, m_labelCoin, m_labelCash;
    Ref<UITexture> m_textureFlag, m_textureBow;
    Ref<UILabel> m_labelBowName, m_labelBowLevel, m_labelBowDamage, m_labelBowRange;
    FIELDS_DERIVED(PanelMainLobby, UIPopupPanel, m_labelNickName, m_labelLevel, m_labelCoin, m_labelCash, m_textureFlag,
                   m_textureBow, m_labelBowName, m_labelBowLevel, m_labelBowDamage, m_labelBowRange)

    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void refresh();
    void refreshBow();
};

}  // namespace archery
