#pragma once

// An arrow on its way.

#include "core/MonoBehaviourObject.h"

namespace archery {

class ArrowObject : public MonoBehaviourObject {
public:
    void SetPos(Vec3 pos) { object().setPosition(pos); }
    FIELDS(ArrowObject)
};

}  // namespace archery
