#pragma once

// Lets an alarmed animal flee: along a course of the ground, from point to point, to its end.

#include <optional>

#include "hunt/animals/AnimalSteering.h"
#include "hunt/ground/Bezier3.h"

namespace archery {

class AnimalFlight {
public:
    explicit AnimalFlight(AnimalSteering& steering) : m_Steering(steering) {}

    // The first call chooses a course, further calls continue on it. isReset: the animal first runs to the start of the
    // course segment, not to its nearest point.
    void Start(Vec3 from, bool isReset);
    bool Update();  // false when the course is over
    void ClearBezier();

private:
    void GetNextNearPos(Vec3 pos);
    void SetNextMovePath();
    bool NextMoveUpdate(bool isRotation);
    bool SetNextDestPosition();

    AnimalSteering& m_Steering;
    int m_NearCoruse = -1;   // index of the course
    int m_CoruseIndex = -1;  // index of its segment
    std::optional<Bezier3> m_CurrBezier;
    float m_CurrTime = 0;  // the place on the segment, from 0 to 1
    bool m_isNearPathBeginStart = false;
};

}  // namespace archery
