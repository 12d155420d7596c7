#pragma once

// At most one running routine per slot of the caller: playing replaces what ran there.

#include "engine/object/Routine.h"

namespace archery::UtilCoroutine {

inline void PlayCoroutine(engine::RoutineSlot& slot, engine::Routine routine, engine::Component* script) {
    slot.play(script, std::move(routine));
}
inline void ClearCoroutine(engine::RoutineSlot& slot) {
    slot.clear();
}

}  // namespace archery::UtilCoroutine
