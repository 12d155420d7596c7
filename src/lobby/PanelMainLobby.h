#pragma once

#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "ui/UIPopupPanel.h"

namespace archery {

// The lobby's home page over the player's archer: who plays, what they own, the bow in their hand, and the
// way into the hunt.
class PanelMainLobby : public UIPopupPanel {
public:
    Ref<UILabel> m_labelNickName, m_labelLevel, m_labelCoin, m_labelCash;
    Ref<UITexture> m_textureFlag, m_textureBow;
    Ref<UILabel> m_labelBowName, m_labelBowLevel, m_labelBowDamage, m_labelBowRange;
    Ref<SceneObject> m_btnPlay;
    Ref<SceneObject> m_btnDuelPlay, m_objDuelLock;  // covers the button until the player has the level for duels
    Ref<UILabel> m_labelUnlockDuel;
    FIELDS_DERIVED(PanelMainLobby, UIPopupPanel, m_labelNickName, m_labelLevel, m_labelCoin, m_labelCash, m_textureFlag,
                   m_textureBow, m_labelBowName, m_labelBowLevel, m_labelBowDamage, m_labelBowRange, m_btnPlay,
                   m_btnDuelPlay, m_objDuelLock, m_labelUnlockDuel)

    float StartMainLobbyOutro();  // a hunt begins; seconds until the page is gone

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void refresh();
    void refreshBow();
    void refreshDuel();
};

}  // namespace archery
