#pragma once

// Runs at most one routine per slot: a new one replaces the running one.

#include "engine/object/Routine.h"

namespace archery::UtilCoroutine {

inline void PlayCoroutine(engine::RoutineSlot& slot, engine::Routine routine, engine::Component* script) {
    slot.play(script, std::move(routine));
}
inline void ClearCoroutine(engine::RoutineSlot& slot) {
    slot.clear();
}

}  // namespace archery::UtilCoroutine
