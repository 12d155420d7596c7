/*
 * Checks that the camera and aiming times of a hunt are taken from the equipped bow, that passing
 * no bow leaves the defaults, and that Clear() brings those defaults back.
 */
#include "game/player/account/AccountFixture.h"
#include "hunt/TempInfoManager.h"
#include "player/account/BowEquipment.h"

using namespace archery;

using TempInfo = AccountFixture;

TEST_F(TempInfo, DrawAndReloadTimesComeFromTheBowUntilTheHuntEnds) {
    TempInfoManager& values = *TempInfoManager::Instance();
    const auto times = [&] {
        return std::vector{values.ZoomInMainCamTime, values.ZoomInPlayerCamTime, values.ZoomOutTIme,
                           values.AimBonusWaitingTime};
    };
    const std::vector before{0.7f, 0.7f, 0.5f, 0.25f};
    values.SetInGameTempInfoData(nullptr);
    EXPECT_EQ(times(), before) << "no bow";

    BowEquipment bow;
    bow.Init(std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1, .Rank = 1, .IsAttached = true}));
    values.SetInGameTempInfoData(&bow);
    // Both zoom-in times come from the draw time, zooming out takes the reload time, and the
    // waiting time for the aim bonus comes from the accuracy.
    EXPECT_EQ(times(), (std::vector{bow.DrawTime(), bow.DrawTime(), bow.ReloadTime(), bow.Accuracy()}));
    EXPECT_NE(times(), before);
    values.Clear();
    EXPECT_EQ(times(), before);
}
