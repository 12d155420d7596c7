#pragma once

// The players of a hunt: the own archer, who also stands in the lobby, what is known of a duel's opponent,
// and where the stroke stands. A stroke goes None, Ready (the bow is drawn), Shot (let go), ArrowFly, None;
// the hunt's events move it on.

#include "core/MonoSingleton.h"
#include "engine/base/DateTime.h"
#include "hunt/shots/PlayerShots.h"
#include "net/game/C2GSProtocolData.h"

namespace archery {

class PlayerManager : public SceneSingleton<PlayerManager, PlayerShots> {
public:
    using ShotSteps = CommonDefine::ShotSteps;
    using Profile = ArcherPlayer::Profile;

    // --- archers ---
    ArcherPlayer* CreatePlayer(SceneObject* parent = nullptr);  // switched off; none without its template
    void RegisterPlayer(Profile profile, const EquipMap& equipment);
    void RegisterPlayerOpponetInfo(Profile profile, const EquipMap& equipment);
    ArcherPlayer* OpponetInfo() const { return m_OpponetInfo.get(); }
    void AllPlayerLoad();
    bool IsLoadComplete() const { return m_MyCharacter && m_MyCharacter->IsLoadComplete(); }
    void InitPlayerPostion();    // to the start point
    void ResultPlayerPositin();  // back there, and turned to the player
    void StartRound();           // gets ready
    void ActivePlayer();
    int64_t GetCurrentPlayerPID() const { return m_MyCharacter ? m_MyCharacter->Who().PID : 0; }
    bool IsPlayerDie() const { return !m_MyCharacter || m_MyCharacter->IsDeath; }
    void SetPlayerDeath();
    bool IsReloadingPlayer() { return m_MyCharacter && m_MyCharacter->IsReloading(); }

    // --- the archer in the lobby ---
    void CreateLobbyPlayer();
    void ApplyCostumeItem() { CreateLobbyPlayer(); }
    void SetVisibleMyCharacter(bool isVisible);
    void SetLobbyPosition(Transform* anchor);
    void SetLobbyRotation(float degrees);

    // --- time, by the server's clock; all in seconds ---
    void SetPlayerTurnTime();
    double PlayerTurnTime() const { return m_PlayerTurnTime; }
    double PlayerRemainTime() const override;
    void SetRemainTime(DateTime end) { m_RemainTime = end; }
    void SetRemainTime(double fromNow);
    void SetAnimalStartRunningTime();  // from now on
    double AnimalStartRunningTime() const { return m_AnimalStartRunningTime; }
    double RemainAnimalStartRunningTime() const;
    float AnimalStartRunningTimeCheck() const;  // 0 to 1, when they flee
    double GiveUpActiveTime() const { return m_GiveUpActiveTime; }
    float GiveUpActiveScoreRatio() const { return m_GiveUpActiveScoreRatio; }

    // --- strokes ---
    ArcherPlayer* NextPlayerSetting();
    void NextPlayer();
    void EndRound(const CNotifyKilledAnimalInfo& report) override;
    int32_t m_CurrTurn = 1;
    bool m_isMyTurn = false;
    int32_t EmoticonCount() const { return m_EmoticonCount; }
    void SetEmoticonCount(int32_t count) { m_EmoticonCount = std::max(count, 0); }
    bool m_isServerGameEnd = false;                           // the server has ended the field
    bool m_isRoundEnd = false;                                // the server knows how this round ended
    std::optional<CNotifyKilledAnimalInfo> m_AnimalKillInfo;  // what it was told
    bool EndField();                                          // by the server; false when it had ended before
    Tracked* whileHunting();                                  // the owner of what ends with the field
    bool IsGameEndCheck() const { return m_isServerGameEnd || IsPlayerDie(); }
    bool IsAnimalKill() const { return m_AnimalKillInfo && m_AnimalKillInfo->SpawnID != 0; }

    // --- shot steps and what the player does ---
    void InitEvent() { listen(true); }  // while a round is active
    void ClearEvent() { listen(false); }
    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }
    bool IsShotReady() const { return m_ShotStep == ShotSteps::Ready; }
    bool IsShotArrow() const { return m_ShotStep == ShotSteps::Shot || m_ShotStep == ShotSteps::ArrowFly; }
    void SetUseConsumItem(bool isSlow, bool isXray);  // the boosters of this hunt
    bool IsSlowItemUse() const override { return m_isSlowItemUse; }
    bool IsXRayItemUse() const override { return m_isXRayItemUse; }
    void MovePlayer(Vec2 delta);
    void MoveAnimationPlayer(float delta);
    void YRotatePlayer(float degrees, bool isAnimation);
    void XRotatePlayer(float pitch, float max);
    void SetAutoFindAnimal(float degrees);
    float GetCharacterRotY() const { return m_MyCharacter ? m_MyCharacter->GetCharacterEulerY() : 0; }

    // --- clearing ---
    void InitGameInfo();
    void EndGame();
    void Clear();
    void ClearPlayer();
    void ClearMyCharacter();

private:
    void listen(bool isListening);
    void SetSlowItem(bool isSlow);

    Ref<ArcherPlayer> m_OpponetInfo;
    ShotSteps m_ShotStep = ShotSteps::None;
    double m_PlayerTurnTime = 60, m_AnimalStartRunningTime = 30;
    double m_GiveUpActiveTime = 0;
    float m_GiveUpActiveScoreRatio = 0;
    DateTime m_RemainTime, m_RemainAnimalStartRunningTime;
    int32_t m_EmoticonCount = 3;
    bool m_isSlowItemUse = false, m_isXRayItemUse = false;
    std::unique_ptr<Tracked> m_whileHunting;
};

}  // namespace archery
