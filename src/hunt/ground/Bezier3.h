#pragma once

#include "engine/base/Math.h"

namespace archery {

using engine::Vec3;

// One segment of a course on which animals flee: a straight line, or a curve with a control point.
class Bezier3 {
public:
    void Set(Vec3 start, Vec3 end);
    void Set(bool isCurve, Vec3 start, Vec3 control, Vec3 end);
    Vec3 GetVec3(float t);  // t from 0 to 1; above 1 the segment goes on past its end

    Vec3 m_vStart{0}, m_vCtrl{0}, m_vEnd{0};
    bool m_IsCurve = true;
    Vec3 m_vResult{0};  // the last result of GetVec3
};

}  // namespace archery
