#pragma once

#include "core/MonoBehaviourObject.h"

namespace archery {

// Root of a stage's preset: where the archer stands, where animals live and where they flee.
class BasePreset : public MonoBehaviourObject {
public:
    float MoveAbleX = 5;  // metres that the archer can step aside, half of them on each side of the start
    Ref<Transform> StartPoint;
    Ref<Transform> CourseParent;  // holds the CourseObjects
    Ref<Transform> SpawnParent;   // holds the SpawnInfos; its child "Tutorial" holds those of the tutorial
    Ref<Transform> ObjectParent;
    FIELDS(BasePreset, MoveAbleX, StartPoint, CourseParent, SpawnParent, ObjectParent)
};

}  // namespace archery
