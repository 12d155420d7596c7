#pragma once

#include "engine/base/Math.h"

namespace archery {

using engine::Vec3;

// One piece of a way on which animals flee: a line, or a curve pulled towards a control point.
class Bezier3 {
public:
    void Set(Vec3 start, Vec3 end);
    void Set(bool isCurve, Vec3 start, Vec3 control, Vec3 end);
    Vec3 GetVec3(float t);  // goes on past the end above 1

    Vec3 m_vStart{0}, m_vCtrl{0}, m_vEnd{0};
    bool m_IsCurve = true;
    Vec3 m_vResult{0};  // the last point asked for
};

}  // namespace archery
