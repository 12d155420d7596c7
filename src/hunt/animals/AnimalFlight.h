#pragma once

// The way on which a frightened animal leaves: along a course of the ground, from point to point, to its end.

#include <optional>

#include "hunt/animals/AnimalSteering.h"
#include "hunt/ground/Bezier3.h"

namespace archery {

class AnimalFlight {
public:
    explicit AnimalFlight(AnimalSteering& steering) : m_Steering(steering) {}

    // Chooses the course, once in a life, and goes on along it.
    void Start(Vec3 from, bool isReset);
    bool Update();  // false when the course is over
    void ClearBezier();

private:
    void GetNextNearPos(Vec3 pos);
    void SetNextMovePath();
    bool NextMoveUpdate(bool isRotation);
    bool SetNextDestPosition();

    AnimalSteering& m_Steering;
    int m_NearCoruse = -1;   // the course
    int m_CoruseIndex = -1;  // and its segment
    std::optional<Bezier3> m_CurrBezier;
    float m_CurrTime = 0;  // the place on the segment, from 0 to 1
    bool m_isNearPathBeginStart = false;
};

}  // namespace archery
