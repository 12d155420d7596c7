#include "game/hunt/HuntFixture.h"
#include "lobby/PanelMainBottomMenu.h"
#include "lobby/PanelMainLobby.h"
#include "pages/PanelMainTopInfo.h"
#include "phases/PhaseManager.h"
#include "phases/Phases.h"
#include "ui/SystemNotices.h"

using namespace archery;
using Tab = CommonDefine::MainStateTypes;

namespace {

class BottomMenu : public HuntTest {
protected:
    BottomMenu() {
        CommonDefine::Initialize();
        Localization::Instance().import("home", *readFile(fs::path(SOURCE_DIR) / "content/terms/home.csv"));
        AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false);
        AccountManager::Instance().SetCurrStageID(1);
        SceneObject::create("Main")->addComponent<PhaseMain>();
        PhaseManager::Instance()->MovePhaseMain();
        run(1);
    }
    UIObjectToggle* tab(Tab type) { return menu->m_ToggleController->ListToggles()[static_cast<size_t>(type)].get(); }
    bool isHome() { return home->IsMainActive() && tab(Tab::Main)->IsToggle() && menu->m_objRootB->activeSelf(); }

    PanelMainLobby* home = PrefabManager::panel<PanelMainLobby>();
    PanelMainBottomMenu* menu = PrefabManager::panel<PanelMainBottomMenu>();
    PanelMainTopInfo* topInfo = PrefabManager::panel<PanelMainTopInfo>();
};

}  // namespace

TEST_F(BottomMenu, ThePlayerStaysAtHomeUnlessATabHasAPage) {
    EXPECT_TRUE(isHome());
    auto* toast = PrefabManager::panel<PanelPopupAlarm>();
    for (const Tab locked : {Tab::Shop, Tab::Clan}) {
        tap(&tab(locked)->object());
        EXPECT_TRUE(isHome());
        EXPECT_FALSE(toast->activeSelf());
    }
    tap(&tab(Tab::Rank)->object());
    EXPECT_TRUE(toast->activeSelf()) << "tells why";
    EXPECT_TRUE(isHome());
    EXPECT_FALSE(tab(Tab::Rank)->IsToggle());
}

TEST_F(BottomMenu, EverythingLeavesForAHunt) {
    const float time = UIPopupPanelManager::StartMainOutro();
    EXPECT_FLOAT_EQ(time, menu->OutroAnimation->length);
    run(time + 0.1);
    for (const UIPopupPanel* panel : std::initializer_list<UIPopupPanel*>{home, menu, topInfo})
        EXPECT_FALSE(panel->activeSelf());
    EXPECT_EQ(UIPopupPanelManager::StartMainOutro(), 0) << "nobody is there any more";
}
