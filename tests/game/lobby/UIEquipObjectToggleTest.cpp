/*
 * Checks the badges on the equipment tab of the bottom menu: the mark for new bows takes
 * precedence over the number of possible upgrades, and a count of zero shows no badge.
 */
#include "game/ui/InterfaceFixture.h"
#include "lobby/PanelMainBottomMenu.h"
#include "lobby/UIEquipObjectToggle.h"

using namespace archery;

TEST_F(InterfaceTest, TheBadgeForNewBowsHidesTheCountOfUpgrades) {
    auto* tab = PrefabManager::panel<PanelMainBottomMenu>()
                    ->object()
                    .getComponentsInChildren<UIEquipObjectToggle>(true)
                    .front();
    const struct {
        bool isNew;
        int upgrades;
        bool isUpgradeShown;
    } cases[] = {{true, 2, false}, {false, 3, true}, {false, 0, false}};
    for (const auto& [isNew, upgrades, isUpgradeShown] : cases) {
        tab->SetData({isNew, upgrades});
        EXPECT_EQ(tab->m_objNew->activeSelf(), isNew);
        EXPECT_EQ(tab->m_objUpgradeCount->activeSelf(), isUpgradeShown);
        // The number is written even while its badge is hidden.
        EXPECT_EQ(tab->m_labelUpgradeCount->text, std::to_string(upgrades));
    }
}
