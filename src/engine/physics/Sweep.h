#pragma once

// Moves a ball, or a point, along a line and finds the first of the shapes that it is tested against. Exact, however
// long the line and however small the ball.

#include "engine/base/Math.h"

namespace engine {

struct Sweep {
    using Point = glm::dvec3;

    Point origin{0}, direction{0};  // of length 1
    double radius = 0;
    double distance = 0;  // length of the line; after a hit, the distance to it
    bool hitsBacks = false;
    bool isHit = false;
    Point point{0}, normal{0};  // where it hit

    // The front of a triangle is where cross(b - a, c - a) points. Returns true if the line begins behind it.
    bool testTriangle(const Point& a, const Point& b, const Point& c);
    // A capsule: all points within `thickness` of the line from a to b.
    void testCapsule(const Point& a, const Point& b, double thickness);
    void hitAtStart();

private:
    void testEdge(const Point& a, const Point& b, double thickness);
    void testSphere(const Point& center, double thickness);
    void hit(double after, const Point& center, double thickness);  // on a ball of radius `thickness` around `center`
};

}  // namespace engine
