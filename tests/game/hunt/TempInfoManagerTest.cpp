#include "game/player/account/AccountFixture.h"
#include "hunt/TempInfoManager.h"
#include "hunt/shots/PlayerManager.h"

using namespace archery;

using TempInfo = AccountFixture;

TEST_F(TempInfo, FollowsTheBowUntilTheHuntIsOver) {
    TempInfoManager& values = *TempInfoManager::Instance();
    const auto times = [&] {
        return std::vector{values.ZoomInMainCamTime, values.ZoomInPlayerCamTime, values.ZoomOutTIme,
                           values.AimBonusWaitingTime};
    };
    const std::vector before{0.7f, 0.7f, 0.5f, 0.25f};
    values.SetInGameTempInfoData();
    EXPECT_EQ(times(), before) << "no archer";

    auto* archer = SceneObject::create("archer")->addComponent<ArcherPlayer>();
    PlayerManager::Instance()->m_MyCharacter = archer;
    values.SetInGameTempInfoData();
    EXPECT_EQ(times(), before) << "no bow";

    const auto bow = std::make_shared<BowEquipment>();
    bow->Init(std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1, .Rank = 1, .IsAttached = true}));
    archer->SetEquipment({{CommonDefine::EquipTypes::Bow, {bow}}});
    values.SetInGameTempInfoData();
    EXPECT_EQ(times(), (std::vector{bow->DrawTime(), bow->DrawTime(), bow->ReloadTime(), bow->Accuracy()}));
    EXPECT_NE(times(), before);
    values.Clear();
    EXPECT_EQ(times(), before);
}
