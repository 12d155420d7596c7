#pragma once

// An animal's states, sounds and legs.

#include "engine/base/Enum.h"

namespace archery {

// The last three are never entered: a dead animal keeps its last state.
ENUM(AnimalState, int32_t, Idle = 0, IdleWalk, Hit, Detected, ExcapeRun, ExcapeWalk, ExcapeHurtWalk, Death)
ENUM(AnimalSoundTypes, int32_t, Hit = 0, Die, Max)
// The nodes at the ends of a model's legs have these names; upper and lower case do not matter.
ENUM(AnimalRunStep, int32_t, None = 0, Foreleg_Left = 1, Foreleg_Right = 2, Hindleg_Left = 4, Hindleg_Right = 8)

}  // namespace archery
