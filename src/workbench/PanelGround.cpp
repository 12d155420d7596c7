/*
 * Shows a chosen ground with animals on it, seen by a free camera or one that follows an animal,
 * and lets buttons startle, hit or shoot. The choices are kept in s_choice; changing the map or
 * preset starts load() again, which builds everything from them. m_followed links the rest: while
 * it is null the camera is free, and hit() and shoot() do nothing. cameraUpdate() derives the view
 * from m_yaw, m_pitch, m_distance and m_eye, which the input handlers change. shoot() switches
 * m_Camera off for its own views and must switch it on again however it ends.
 */
#include "workbench/PanelGround.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "assets/ResourceManager.h"
#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "core/SharedRandom.h"
#include "core/TimeHelper.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEventListener.h"
#include "hunt/animals/Animal.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/ground/loaderMap.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/ArrowPath.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelGround);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeSetClickEvent;

void PanelGround::awake() {
    SafeSetClickEvent(m_btnGround, [this] { nextGround(); });
    SafeSetClickEvent(m_btnPreset, [this] {
        // Goes round 1, 2, 3: from 3, 3 % 3 + 1 leads back to 1.
        s_choice.preset = s_choice.preset % 3 + 1;
        m_load.play(this, load());
    });
    SafeSetClickEvent(m_btnFollow, [this] { follow(); });
    SafeSetClickEvent(m_btnStartle, [] { AnimalManager::Instance()->GameEndExcape(true); });
    SafeSetClickEvent(m_btnHit, [this] { hit(); });
    SafeSetClickEvent(m_btnShot, [this] { m_shot.play(this, shoot()); });
    UIEventListener& view = UIEventListener::get(*m_objView);
    // A drag of 100 units turns the view by 15 degrees. The pitch stops at 80, short of straight
    // up or down, so the view cannot tip over.
    view.dragged.add(this, [this](SceneObject*, Vec2 movement) {
        m_yaw -= movement.x * 0.15f;
        m_pitch = std::clamp(m_pitch + movement.y * 0.15f, -80.0f, 80.0f);
    });
    // Each step changes the distance by a tenth, for example from 10 to 9. A free camera has no
    // use for the distance, so its eye moves along the view instead.
    view.wheelTurned.add(this, [this](SceneObject*, float steps) {
        m_distance = std::clamp(m_distance * (1 - steps * 0.1f), 1.0f, 60.0f);
        if (!m_followed) m_eye += m_Camera->object().forward() * steps * 1.5f;
    });
}

void PanelGround::start() {
    CommonDefine::Initialize();
    // The scene needs a main camera: the handlers, hit(), shoot() and cameraUpdate() use it
    // without a check.
    m_Camera = Camera::main();
    AssetManager::Instance()->UseShippedOnly();
    UIPopupPanelManager::Instance()->Init();
    UIPopupPanelManager::Play(this);
    m_load.play(this, load());
}

Routine PanelGround::load() {
    SafeSetActive(m_btnFollow, false);  // until there are animals to follow
    RoundManager& ground = *RoundManager::Instance();
    const CRefStage* stage = nullptr;
    // The search does not stop at a match, so if several stages share the map, the last one
    // counts. A null stage ends the list.
    for (int i = 0; const CRefStage* next = DataManager::Instance().GetStageRefIndex(i); ++i)
        if (next->MapAssetName == s_choice.map) stage = next;
    if (!stage) {
        log::error("there is no ground ", s_choice.map);
        co_return;
    }
    // The same seed gives the same animals, in the same places and on the same paths.
    seedRandom(s_choice.seed);
    // Drawn after the seeding, so these numbers repeat with the seed too.
    std::vector<int16_t> numbers(256);
    std::ranges::generate(numbers, [] { return static_cast<int16_t>(randomRange(0, 10'001)); });
    Utility::SetRandValueInfo(numbers);

    AnimalManager::Instance()->ClearLoaded();
    ground.Clear(true);
    // Set before the map starts to load, so that the choice is in place by then.
    loaderMap::s_chosenPreset = s_choice.preset;
    ground.LoadMainMap(stage->StageID);
    // Loading goes on over several frames. If it fails, the routine ends without animals and the
    // follow button stays hidden.
    co_await until([&] { return ground.Result() != RoundManager::LoadResult::Loading; });
    if (!ground.IsLoadComplete()) co_return;
    ground.SetVisbleRoundObject(true);

    RoundSpawns::AnimalList animals;
    const auto add = [&](const CRefAnimal* row) {
        auto info = std::make_shared<CSpawnedAnimalInfo>();
        // The size is taken before the animal is added, so the IDs run from 1 upwards.
        info->SpawnID = static_cast<int16_t>(animals.size() + 1);
        info->AnimalID = row->AnimalID;
        info->HP = row->BaseHP;
        info->Weight = 5000;
        animals.push_back(info);
    };
    // An unknown name is logged and left out, not replaced: if all names are unknown, there are no
    // animals, as the loop below runs only for an empty list.
    for (const std::string& name : s_choice.animals) {
        const CRefAnimal* found = nullptr;
        for (const CRefAnimal& row : CReferenceManager::Instance().GetRefAnimals())
            if (row.ArtAssetID == name) found = &row;
        if (found)
            add(found);
        else
            log::error("there is no animal ", name);
    }
    // Without names, eight animals take the stage's kinds in turn: with three kinds, 0, 1, 2, 0,
    // 1, 2, 0, 1. The stage must have at least one kind, since the count is a divisor.
    for (int i = 0; s_choice.animals.empty() && i < 8; ++i)
        add(DataManager::Instance().GetAnimalRefStageIndex(
            stage->StageID, i % DataManager::Instance().GetStageAnimalCount(stage->StageID)));
    ground.PreloadSpawnData(animals, 1);
    co_await ground.SpawnAnimals();
    SafeSetActive(m_btnFollow, true);
}

void PanelGround::nextGround() {
    std::vector<std::string> maps;
    for (int i = 0; const CRefStage* stage = DataManager::Instance().GetStageRefIndex(i); ++i)
        maps.push_back(stage->MapAssetName);
    const auto now = std::ranges::find(maps, s_choice.map);
    if (now == maps.end()) return;
    // After the last map comes the first again. A map that is not in the list has no next one, so
    // nothing happens.
    ShowGround(now + 1 == maps.end() ? maps.front() : *(now + 1));
}

void PanelGround::ShowGround(const std::string& map) {
    s_choice.map = map;
    m_followed = nullptr;
    m_load.play(this, load());
}

void PanelGround::follow() {
    m_followed = AnimalManager::Instance()->GetAnimalInfo(m_followedIndex);
    // Only the pitch is reset; yaw and distance stay as the user left them.
    m_pitch = 12;
}

void PanelGround::hit() {
    if (!m_followed) return;
    const Vec3 away = m_Camera->object().forward();
    // Deals 60 % of the full health, however much is left: 300 for a MaxHP of 500, so two hits
    // exceed it.
    m_followed->OnHit(false, false, static_cast<int>(m_followed->MaxHP() * 0.6f), m_followed->HeadPos(), away);
}

// Flies an arrow from beside the start point to the middle of the followed animal, wherever the
// user is looking. All that may be missing is checked before the camera is switched off, so the
// early exits leave the view alone.
Routine PanelGround::shoot() {
    constexpr float Speed = 120, SlowMotion = 0.2f, SlowShare = 0.3f, Depth = 0.5f;
    const Transform* const start = RoundManager::Instance()->GetStartTransform();
    if (!m_followed || !start) co_return;
    CameraManager& cameras = *CameraManager::Instance();
    SceneObject* const made = ResourceManager::GetArrowInstantiate("BowCompound_arrow");
    // The loops below test this reference in each frame, as the arrow may be destroyed between
    // frames. The plain pointer `made` may be used only while it holds.
    const Ref<ArrowObject> arrow = made ? made->getComponent<ArrowObject>() : nullptr;
    if (!arrow) co_return;
    const auto* const body = m_followed->object().getComponent<ModelView>();
    if (!body) co_return;
    const Vec3 from = start->position() + Vec3(0.2f, 1.5f, 0), middle = body->bounds().center;
    const Vec3 to = arrow->GetCalculateOffsetPos(middle, glm::normalize(middle - from));
    // Over 60 units the flight takes 0.5 s, and its slow last part begins at 0.35 s.
    const float duration = glm::distance(from, to) / Speed;
    // The target point is computed once, so the animal has to stand still until the arrow arrives.
    m_followed->SetMove(false);
    m_Camera->setEnabled(false);
    arrow->SetActive(true);
    arrow->SetPos(from);
    arrow->object().lookAt(to);
    arrow->ShowTrailEffect();
    cameras.StartCameraShotView(true);
    cameras.StartCameraArrowFlyView(&arrow->object(), &m_followed->object(), true, true);
    bool isSlow = false;
    for (float time = 0; time < duration && arrow; time += TimeHelper::updateDeltaTime()) {
        arrow->SetPos(glm::mix(from, to, time / duration));
        if (time < duration * (1 - SlowShare)) {
            cameras.UpdateArrowFly();
        } else if (!std::exchange(isSlow, true)) {
            TimeHelper::SlowTime(SlowMotion, 0, 1);
            cameras.StartCameraHitInterpolationView(duration - time, to);
        }
        co_await nextFrame();
    }
    for (float time = 0; time < 1 && arrow; time += TimeHelper::CheckDeltaTime()) {
        // Drives the arrow in beyond the target point, by 0.125 units after half a second and
        // nearly 0.5 at the end.
        arrow->SetPos(to + made->forward() * Depth * time * time);
        co_await nextFrame();
    }
    // Comes before the check, so that time runs normally again even if the animal or the arrow is
    // gone.
    TimeHelper::NormalTime();
    if (!m_followed || !arrow) co_return m_Camera->setEnabled(true);
    // Follows the flight path again, one unit past the target, to find what the arrow sticks to.
    // With that as its parent the arrow moves along with it; if nothing is struck, it gets no
    // parent.
    const auto struck = ArrowPath::Strike(from, made->forward(), glm::distance(from, to) + 1);
    arrow->SetParent(struck ? struck->parent() : nullptr);
    cameras.StartCameraArrowFinish(to);
    m_followed->OnHit(true, false, static_cast<int>(m_followed->MaxHP()), to, made->forward());
    // The user's camera comes back only after the closing animation.
    co_await until([&] { return !cameras.WaitAnimation(); });
    m_Camera->setEnabled(true);
    cameras.EndGame();
}

void PanelGround::cameraUpdate() {
    SceneObject& camera = m_Camera->object();
    // The rotation comes first, because the eye of a following camera is placed by the camera's
    // forward direction.
    camera.setRotation(fromEuler({m_pitch, m_yaw, 0}));
    if (m_followed) m_eye = m_followed->object().position() + Vec3(0, 0.8f, 0) - camera.forward() * m_distance;
    constexpr float Clear = 0.4f, High = 100;
    // The ray starts 100 above the eye and ends 0.4 below it, so it finds only ground that is too
    // close or above the eye. With the eye at 5 and ground at 4.8, the eye rises to 5.2; an eye
    // higher up is not lowered.
    const auto ground =
        Physics::Instance().raycast(m_eye + Vec3(0, High, 0), {0, -1, 0}, High + Clear, CommonDefine::LAYERMASK_GROUND);
    if (ground) m_eye.y = ground.point.y + Clear;
    camera.setPosition(m_eye);
    // The eye may have been raised since the rotation was set, so the camera is aimed at the
    // animal again.
    if (m_followed) camera.lookAt(m_followed->object().position() + Vec3(0, 0.8f, 0));
    showInfo();
}

void PanelGround::showInfo() {
    std::string text = s_choice.map + " " + std::to_string(s_choice.preset);
    if (const Animal* animal = m_followed.get())
        text += "  ·  " + animal->object().name + " " + std::to_string(animal->SpawnID()) + "  " +
                std::string(enumName(animal->State())) + "  " + std::to_string(static_cast<int>(animal->HP()));
    // The text is built on each call but set only when it differs, which leaves an unchanged label
    // alone.
    if (m_labelInfo && m_labelInfo->text != text) GameObjectUtility::SafeText(m_labelInfo, text);
}

void PanelGround::OnBackButton() {
    // Ends the following. m_eye keeps its last value, so the free camera carries on from the same
    // place.
    m_followed = nullptr;
}

}  // namespace archery
