#pragma once

// Owns the animals of the running hunt, and those that the lobby shows one at a time. It creates them from the server's
// list, knows which one is aimed at, alarms them, and tells when none is left. Animals may be destroyed at any time, so
// skip null entries of the list.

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
    bool IsLoaded(const CRefAnimal& refAnimal) const;  // false after IsPreloadComplete means that loading has failed
    // isRandom: at a random position in the spawn point's area.
    void SpawnAnimal(SpawnInfo* spawnData, std::shared_ptr<CSpawnedAnimalInfo> data, Transform* parent, bool isRandom);
    const std::vector<Ref<Animal>>& ListAnimals() const { return m_listAnimals; }
    Signal<Animal*> OnSpawn;   // an animal has been placed
    Signal<Animal*> OnNotice;  // an animal has noticed the hunter

    // --- the shot ---
    Animal* AimAnimal() const { return m_AimAnimal.get(); }
    // Returns the animal that the camera looks at, or null. Changes aimPoint only if there is one. isXray: shows its
    // organs.
    Animal* CheckAnimalAim(Vec3& aimPoint, bool isXray = false);
    void ClearAimAnimals(bool isXrayClear);
    Animal* FindAnimal(const Collider* collider) const;
    bool CheckHitLastDie(const Collider* collider, int32_t damage) const;
    // Returns true if the hit kills the animal.
    bool OnHit(Animal* animal, int32_t hitResult, bool isCritical, int32_t damage, Vec3 hit_pos, Vec3 dir);
    // After a miss: animals near the arrow's path may notice it. If one does, all are alarmed.
    void CheckDetect(Vec3 arrowStart, Vec3 arrowEnd, Vec3 player_pos);
    void SetSlowAnimals(float slow);

    // --- the field ---
    void StartRound();
    bool IsAllDetect() const { return m_isAllDetect; }
    // Makes all animals flee, also in the tutorial: at once or, if isTimeOut, after an alarm. Also starts the time
    // after which the hunt is over.
    void GameEndExcape(bool isTimeOut);
    float ExcapeEndTime() const { return m_fExcapeEndTime; }  // in real time; 0: not set
    bool CheckAnimalDie() const;
    // True if all animals have escaped, or if their time is up. The time does not count while a kill is being shown.
    bool CheckAnimalDieOrAllExcape(bool isKillShown = false) const;
    bool CheckFirstIDleIgnoreTime();  // false in the first seconds, when animals do not stop for the aim

    // --- displays ---
    Animal* GetAnimalInfo(int& index) const;  // the one after `index`, starting over after the last
    Animal* GetAnimalSpawn(int16_t spawnID) const;
    void GetAnimalOutViewport(std::vector<Vec3>& list) const;  // viewport positions of living animals off the screen
    // Like GetAnimalOutViewport. Also projects the animals onto the interface, and sets nearPos to the one nearest to
    // the anchor, in the anchor's coordinates.
    void GetAnimalOutViewportAndNearPos(std::vector<Vec3>& list, Vec3& nearPos, const Transform* anchor,
                                        bool isHead) const;
    void CheckFrustum(Camera& camera);

    // --- animals shown in the lobby ---
    // Returns the parent object for an animal of this type; set by the lobby.
    std::function<Transform*(LobbyAnimalType)> GetAnimalPos;
    void CreateLobbyAnimal(const CRefAnimal* refAnimal, LobbyAnimalType type, bool isShadow);
    void ShowAnimal(Animal* animal, bool isShadow);
    void RotationAnimal(float degrees);
    void DragAnimal(Vec2 movement);  // turns the shown animal

    // --- clearing ---
    void Initialize() { ClearSpawnData(); }
    void ClearInGame();
    void ClearLobby();
    void Clear();
    void ClearLoaded();  // also cancels the requests of SpawnAnimal
    void ClearAll();     // also destroys the templates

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

    std::vector<Ref<Animal>> m_listAnimals;  // in the order in which they were placed
    Ref<Animal> m_AimAnimal, m_XrayAnimal;
    bool m_isAllDetect = false;
    float m_fExcapeEndTime = 0;
    float m_FirstIdleIgnoreTime = 0;  // game time when aiming begins to stop animals; 0: not set
    std::unique_ptr<loaderAnimal> m_scriptMainLoader;
    std::map<int, AnimalSpawnData> m_dicSpawnData;  // by request number: -1, -2, ...
    int m_SpawnIndex = 0;

    std::map<int32_t, std::optional<Ref<Animal>>> m_dicLobbyAnimal;  // by animal ID; nullopt: still loading
    Ref<Animal> m_CurrLobbyAnimal;
    bool m_isShadow = false;
    int32_t m_targetAnimalID = 0;
};

}  // namespace archery
