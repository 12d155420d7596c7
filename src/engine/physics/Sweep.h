#pragma once

// A ball, or a point without size, on its way along a line: finds the first of the shapes put in its way.
// Exact, however long the way and however small the ball.

#include "engine/base/Math.h"

namespace engine {

struct Sweep {
    using Point = glm::dvec3;

    Point origin{0}, direction{0};  // of length 1
    double radius = 0;
    double distance = 0;  // how far it goes; once it has hit, how far it came
    bool hitsBacks = false;
    bool isHit = false;
    Point point{0}, normal{0};  // where it hit

    // A triangle looks to where cross(b - a, c - a) points. Answers whether the way begins behind it.
    bool meetTriangle(const Point& a, const Point& b, const Point& c);
    // All points that near to the line from a to b.
    void meetCapsule(const Point& a, const Point& b, double thickness);
    void beginInside();

private:
    void meetEdge(const Point& a, const Point& b, double thickness);
    void meetBall(const Point& center, double thickness);
    void hit(double after, const Point& center, double thickness);  // on something round that center
};

}  // namespace engine
