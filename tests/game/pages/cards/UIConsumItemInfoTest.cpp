/*
 * Checks a booster button taken from its real prefab: what it shows for the amount the player
 * holds, and when a tap may send a request. The amounts go through AccountManager, the button
 * reads them on SetData or RefreshItem, and a tap counts as sent if the screen is blocked
 * afterwards.
 */
#include "core/Utility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "engine/ui/UIEventListener.h"
#include "game/hunt/HuntFixture.h"
#include "pages/cards/UIConsumItemInfo.h"

using namespace archery;

TEST_F(HuntTest, BoostersShowWhatThePlayerHasAndSwitchWhenTheDisplayAllows) {
    using Owned = std::vector<std::shared_ptr<CConsumableItemInfo>>;
    constexpr int32_t Map = 3, Heat = 6;
    const auto own = [](int32_t id, int32_t amount, bool isOn) {
        AccountManager::Instance().SetConsumItemInfos(Owned{std::make_shared<CConsumableItemInfo>(
            CConsumableItemInfo{.ItemID = id, .ItemAmount = amount, .ToggleOn = isOn})});
    };
    const auto row = [](int32_t id) { return CReferenceManager::Instance().FindRefGameItem(id); };
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    SceneObject* object = Utility::InstantiatePanel("UI/Hunt/BoosterMap", factory->m_tfParent.get(), Vec3(0));
    object->setActive(true);
    auto* booster = object->getComponent<UIConsumItemInfo>();
    // Whether a tap sends a request, which blocks the screen until the server answers.
    const auto isAsked = [&] {
        // The block is removed after it is read, or the next call would still see it and report a
        // request that was never sent.
        UIEventListener::get(*object).clicked(object);
        const bool isCovered = UIPopupPanelManager::IsActiveInputDefence();
        panels.CloseTouchDefence();
        return isCovered;
    };

    own(Map, 1200, true);
    booster->SetData(row(Map));
    EXPECT_TRUE(booster->m_objOn->activeSelf());
    EXPECT_EQ(booster->m_labelCount->text, "1,200");
    EXPECT_FALSE(isAsked()) << "OnTap is not set";
    bool isAllowed = true;
    booster->OnTap = [&](const UIConsumItemInfo&) { return isAllowed; };
    EXPECT_TRUE(isAsked());
    isAllowed = false;
    EXPECT_FALSE(isAsked());
    isAllowed = true;

    // OnTap allows the tap again here, so only the empty stock can stop it.
    own(Map, 0, false);
    booster->RefreshItem();
    EXPECT_FALSE(booster->m_objOn->activeSelf());
    EXPECT_TRUE(booster->m_objOff->activeSelf());
    EXPECT_FALSE(isAsked()) << "none left";
    own(Heat, 3, true);
    // A changed copy leaves the shared table row as it is. Three are held and OnTap agrees, so the
    // type alone decides.
    CRefGameItem inGame = *row(Heat);
    inGame.Type = static_cast<int32_t>(EConsumableItemType::InGame);
    booster->SetData(&inGame);
    EXPECT_FALSE(isAsked()) << "used within the hunt";
}
