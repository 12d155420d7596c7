#pragma once

// Owns the animals of the running hunt, and those that the lobby shows one at a time. It makes them from the
// server's list, knows which one is aimed at, alarms all of them and tells when the field is empty. Animals may
// vanish at any time: whoever walks the list skips the missing ones.

#include <map>
#include <memory>
#include <optional>

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "engine/physics/Physics.h"
#include "hunt/animals/Animal.h"
#include "hunt/animals/loaderAnimal.h"

namespace archery {

ENUM(LobbyAnimalType, int32_t, AnimalBook = 0, InGameResult, Profile)

class AnimalManager : public MonoSingleton<AnimalManager> {
public:
    // --- making animals ---
    void PreloadSpawnList(const std::vector<const CRefAnimal*>& listAnimals);
    bool IsPreloadComplete() { return m_scriptMainLoader->IsLoadComplete(); }
    bool IsLoaded(const CRefAnimal& refAnimal) const;  // its art is there; once nothing is under way: it will not come
    // Random: somewhere in the spawn point's area.
    void SpawnAnimal(SpawnInfo* spawnData, std::shared_ptr<CSpawnedAnimalInfo> data, Transform* parent, bool isRandom);
    const std::vector<Ref<Animal>>& ListAnimals() const { return m_listAnimals; }
    Signal<Animal*> OnSpawn;   // it stands in its place
    Signal<Animal*> OnNotice;  // it has noticed the hunter

    // --- the shot ---
    Animal* AimAnimal() const { return m_AimAnimal.get(); }
    // What the camera looks at, seen through with the X-ray. The point stays as it is when that is no animal.
    Animal* CheckAnimalAim(Vec3& aimPoint, bool isXray = false);
    void ClearAimAnimals(bool isXrayClear);
    Animal* FindAnimal(const Collider* collider) const;
    bool CheckHitLastDie(const Collider* collider, int32_t damage) const;
    // True when it dies of it.
    bool OnHit(Animal* animal, int32_t hitResult, bool isCritical, int32_t damage, Vec3 hit_pos, Vec3 dir);
    // A miss: animals near the arrow's line may notice it, and then all do.
    void CheckDetect(Vec3 arrowStart, Vec3 arrowEnd, Vec3 player_pos);
    void SetSlowAnimals(float slow);

    // --- the field ---
    void StartRound();
    bool IsAllDetect() const { return m_isAllDetect; }
    // All flee, a beginner's too: alarmed, or at once after a kill. The field is over a while later.
    void GameEndExcape(bool isTimeOut);
    float ExcapeEndTime() const { return m_fExcapeEndTime; }  // real time; 0: not set
    bool CheckAnimalDie() const;
    // All have escaped or their time is up, which does not count while a kill is being shown.
    bool CheckAnimalDieOrAllExcape(bool isKillShown = false) const;
    bool CheckFirstIDleIgnoreTime();  // aimed animals stop from now on

    // --- displays ---
    Animal* GetAnimalInfo(int& index) const;  // the one after it, round and round
    Animal* GetAnimalSpawn(int16_t spawnID) const;
    void GetAnimalOutViewport(std::vector<Vec3>& list) const;  // those off the screen that can still be hunted
    // Also where on the interface the one nearest to the anchor is, as the anchor sees it.
    void GetAnimalOutViewportAndNearPos(std::vector<Vec3>& list, Vec3& nearPos, const Transform* anchor,
                                        bool isHead) const;
    void CheckFrustum(Camera& camera);

    // --- animals shown in the lobby ---
    // Where the model of each kind stands; set by the lobby.
    std::function<Transform*(LobbyAnimalType)> GetAnimalPos;
    void CreateLobbyAnimal(const CRefAnimal* refAnimal, LobbyAnimalType type, bool isShadow);
    void ShowAnimal(Animal* animal, bool isShadow);
    void RotationAnimal(float degrees);
    void DragAnimal(Vec2 movement);  // a finger turns it

    // --- clearing ---
    void Initialize() { ClearSpawnData(); }
    void ClearInGame();
    void ClearLobby();
    void Clear();
    void ClearLoaded();  // requests under way, too
    void ClearAll();     // and the loaded templates

    // --- for animals and loader ---
    void OnAnimalStateExit(Animator& animator, const AnimatorStateInfo& info);
    Transform* TransSelf() const { return &object(); }
    AnimalManager();
    ~AnimalManager() override;
    void OnAwake() override;

private:
    struct AnimalSpawnData {
        Ref<Transform> parent;
        Ref<SpawnInfo> spawnData;
        std::shared_ptr<CSpawnedAnimalInfo> data;
        const CRefAnimal* animalInfo;
        bool isRandom;
    };

    void OnCallbackAnimal(bool is_default, const std::string& name, int id, SceneObject* obj, int arg);
    void OnCompleteAnimalLoad(bool is_default, const std::string& name, int id, SceneObject* obj, int arg);
    static Animal* makeAnimal(SceneObject& obj);
    bool IsLoadSpawnAnimals() const;
    std::vector<Ref<Animal>> living() const;
    void OnDetect();
    void SetAimAnimal(Animal* animal);

    void SetXrayAnimal(Animal* animal);
    void ClearXrayAnimal();
    void ClearSpawnData();
    void hideLobbyAnimal();

    std::vector<Ref<Animal>> m_listAnimals;  // in the order of their arrival
    Ref<Animal> m_AimAnimal, m_XrayAnimal;
    bool m_isAllDetect = false;
    float m_fExcapeEndTime = 0;
    float m_FirstIdleIgnoreTime = 0;  // game time; 0: not begun
    std::unique_ptr<loaderAnimal> m_scriptMainLoader;
    std::map<int, AnimalSpawnData> m_dicSpawnData;  // by request: -1, -2, ...
    int m_SpawnIndex = 0;

    std::map<int32_t, std::optional<Ref<Animal>>> m_dicLobbyAnimal;  // by id; without value: still loading
    Ref<Animal> m_CurrLobbyAnimal;
    bool m_isShadow = false;
    int32_t m_targetAnimalID = 0;
};

}  // namespace archery
