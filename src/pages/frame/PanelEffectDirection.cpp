/*
 * Flies effect objects from their start to their destination above another screen.
 * ShowExpEffectDirection passes the request to the overlay's Show, which pairs it with the
 * configured effects of the same type and starts one coroutine for all flights. On arrival the
 * coroutine swaps the flying objects for the end effects, reports completion and hides the overlay
 * after the longest end effect.
 */
#include "pages/frame/PanelEffectDirection.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

REGISTER_COMPONENT(PanelEffectDirection);

using GameObjectUtility::SafeSetActive;

void ShowExpEffectDirection(SceneObject* target, const std::vector<EffectDirectionTargetInfo>& targetInfos,
                            std::function<void()> onComplete, float time) {
    auto* overlay = PrefabManager::panel<PanelEffectDirection>();
    // If the overlay, the target or the list is missing, nothing is shown and onComplete is not
    // called.
    if (overlay && target && !targetInfos.empty()) overlay->Show(*target, targetInfos, std::move(onComplete), time);
}

void PanelEffectDirection::Show(SceneObject& target, const std::vector<EffectDirectionTargetInfo>& targetInfos,
                                std::function<void()> onComplete, float time) {
    // Deactivating stops a running animation, and onDisable switches its effects off before new
    // ones are placed.
    SetActive(false);
    std::vector<Flight> flights;
    for (const auto& info : targetInfos)
        for (const auto& effect : m_listEffectDirections)
            if (effect.EffectType == info.EffectType) flights.push_back({effect, info.StartPos, info.DestPos});
    if (flights.empty()) return;

    m_Target = &target;
    // The overlay becomes a sibling of the target, so it does not vanish along with it; lateUpdate
    // takes care of that.
    object().setParent(target.parent(), false);
    auto* screen = target.getComponent<UIPopupPanel>();
    SetPanelDepth(screen ? screen->CalculatePanelDepth() : 0);
    SetActive(true);
    m_EffectMoveCoroutine.play(this, EffectMoveCoroutine(std::move(flights), std::move(onComplete), time));
}

// Flights and callback are taken by value because the coroutine outlives the call to Show that
// starts it.
Routine PanelEffectDirection::EffectMoveCoroutine(std::vector<Flight> flights, std::function<void()> onComplete,
                                                  float time) {
    const auto moveEffects = [&](float t) {
        for (const Flight& flight : flights) {
            if (!flight.effect.EffectMove) continue;
            Vec3 position = glm::mix(flight.StartPos, flight.DestPos, t);
            // Only x is eased, which bends the path: halfway from (0, 0) to (100, 100),
            // EaseOutCubic gives x 87.5 while y is 50.
            position.x = std::lerp(flight.StartPos.x, flight.DestPos.x, ease(flight.effect.MoveType, t));
            flight.effect.EffectMove->setPosition(position);
        }
    };
    // Places the objects before they are switched on, so none appears at the end of its previous
    // flight.
    moveEffects(0);
    for (const Flight& flight : flights) SafeSetActive(flight.effect.EffectMove, true);
    Routine movement = UIUtility::EachFrame(time, moveEffects);
    co_await std::move(movement);

    float endTime = 0;
    for (const auto& [effect, start, dest] : flights) {
        SafeSetActive(effect.EffectMove, false);
        if (effect.EffectEnd) effect.EffectEnd->setPosition(dest);
        SafeSetActive(effect.EffectEnd, true);
        endTime = std::max(endTime, effect.EffectEndTime);
    }
    // The target is checked again because it may have closed since the last lateUpdate.
    if (onComplete && isTargetOn()) onComplete();
    co_await seconds(endTime);
    SetActive(false);
}

void PanelEffectDirection::lateUpdate() {
    if (!isTargetOn()) SetActive(false);
}

void PanelEffectDirection::onDisable() {
    UIPopupPanel::onDisable();
    for (const auto& effect : m_listEffectDirections)
        for (const auto& part : {effect.EffectMove, effect.EffectEnd}) SafeSetActive(part, false);
}

}  // namespace archery
