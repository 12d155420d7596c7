#pragma once

#include "core/MonoBehaviourObject.h"

namespace archery {

// Root of a stage's preset: where the archer stands, where animals live and where they flee.
class BasePreset : public MonoBehaviourObject {
public:
    float MoveAbleX = 5;  // width of the archer's line; half of it on each side of the start
    Ref<Transform> StartPoint;
    Ref<Transform> CourseParent;  // holds the CourseObjects
    Ref<Transform> SpawnParent;   // holds the SpawnInfos; "Tutorial" below it those of the tutorial
    Ref<Transform> ObjectParent;
    FIELDS(BasePreset, MoveAbleX, StartPoint, CourseParent, SpawnParent, ObjectParent)
};

}  // namespace archery
