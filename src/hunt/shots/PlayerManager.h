#pragma once

// The players of a hunt: the player's own archer, who also stands in the lobby, and the opponent of a duel. It also
// knows the step of the current shot: None, Ready (the bow is drawn), Shot (the string is released), ArrowFly, and None
// again. The events of the EventManager change the step.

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
    ArcherPlayer* CreatePlayer(SceneObject* parent = nullptr);  // inactive; null without its template
    void RegisterPlayer(Profile profile, const EquipMap& equipment);
    void RegisterPlayerOpponetInfo(Profile profile, const EquipMap& equipment);
    ArcherPlayer* OpponetInfo() const { return m_OpponetInfo.get(); }
    void AllPlayerLoad();
    bool IsLoadComplete() const { return m_MyCharacter && m_MyCharacter->IsLoadComplete(); }
    void InitPlayerPostion();    // the archer goes to the start point
    void ResultPlayerPositin();  // back to the start point, turning to the camera
    void StartRound();           // the archer gets ready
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

    // --- time: in seconds, by the server's clock ---
    void SetPlayerTurnTime();
    double PlayerTurnTime() const { return m_PlayerTurnTime; }
    double PlayerRemainTime() const override;
    void SetRemainTime(DateTime end) { m_RemainTime = end; }
    void SetRemainTime(double fromNow);
    // A countdown that nothing waits for: animals flee when they are alarmed or when the hunt draws to its end.
    void SetAnimalStartRunningTime();
    double AnimalStartRunningTime() const { return m_AnimalStartRunningTime; }
    double RemainAnimalStartRunningTime() const;
    float AnimalStartRunningTimeCheck() const;  // its progress, 0 to 1
    double GiveUpActiveTime() const { return m_GiveUpActiveTime; }
    float GiveUpActiveScoreRatio() const { return m_GiveUpActiveScoreRatio; }

    // --- rounds ---
    ArcherPlayer* NextPlayerSetting();
    void NextPlayer();
    void EndRound(const CNotifyKilledAnimalInfo& report) override;
    int32_t m_CurrTurn = 1;
    bool m_isMyTurn = false;
    int32_t EmoticonCount() const { return m_EmoticonCount; }
    void SetEmoticonCount(int32_t count) { m_EmoticonCount = std::max(count, 0); }
    bool m_isServerGameEnd = false;                           // the server has ended the field (hunt or duel)
    bool m_isRoundEnd = false;                                // the server knows how this round ended
    std::optional<CNotifyKilledAnimalInfo> m_AnimalKillInfo;  // the report sent to the server
    bool EndField();                                          // by the server; false if it had already ended
    Tracked* whileHunting();                                  // for NoticeAnswer: closes notices when the field ends
    bool IsGameEndCheck() const { return m_isServerGameEnd || IsPlayerDie(); }
    bool IsAnimalKill() const { return m_AnimalKillInfo && m_AnimalKillInfo->SpawnID != 0; }

    // --- shot steps and what the player does ---
    void InitEvent() { listen(true); }  // handles events while a round is active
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
