/*
 * Stores one segment of a course and finds points on it, as a straight line or a quadratic curve.
 */
#include "hunt/ground/Bezier3.h"

namespace archery {

void Bezier3::Set(Vec3 start, Vec3 end) {
    Set(false, start, Vec3(0), end);
}

void Bezier3::Set(bool isCurve, Vec3 start, Vec3 control, Vec3 end) {
    m_IsCurve = isCurve;
    m_vStart = start;
    m_vCtrl = control;
    m_vEnd = end;
}

Vec3 Bezier3::GetVec3(float t) {
    const float u = 1 - t;
    // Halfway along a curve, start, control point and end weigh 0.25, 0.5 and 0.25.
    m_vResult = m_IsCurve ? u * u * m_vStart + 2 * u * t * m_vCtrl + t * t * m_vEnd : u * m_vStart + t * m_vEnd;
    return m_vResult;
}

}  // namespace archery
