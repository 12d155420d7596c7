/*
 * Finds where a moving ball first touches a shape by solving for the distance at which its centre
 * is exactly `radius` from the surface. One Sweep is meant to run over many shapes: a hit shortens
 * `distance`, so a later shape replaces it only by being nearer or by overlapping the start.
 * Triangles try their face and then their edges, capsules are edges with a thickness, and edges
 * end in balls. `direction` must have length 1, or the dot products would not be distances.
 */
#include "engine/physics/Sweep.h"

#include <algorithm>

namespace engine {

using Point = Sweep::Point;

static double squareDistance(const Point& p, const Point& a, const Point& b) {
    const Point line = b - a;
    const double length = glm::dot(line, line);
    // The clamp keeps the nearest point between the ends; an edge without length counts as the
    // point a.
    const double part = length > 0 ? std::clamp(glm::dot(p - a, line) / length, 0.0, 1.0) : 0;
    const Point gap = p - a - line * part;
    return glm::dot(gap, gap);
}

bool Sweep::testTriangle(const Point& a, const Point& b, const Point& c) {
    Point outwards = glm::cross(b - a, c - a);
    const double size = glm::length(outwards);
    // A triangle with next to no area has no usable normal. It is skipped and reported as begun
    // behind.
    if (size < 1e-12) return true;
    outwards /= size;
    double above = glm::dot(origin - a, outwards);
    const bool isBehind = above < 0;
    if (isBehind) {
        if (!hitsBacks) return true;
        // From here on the normal faces the origin and `above` is positive, so both sides share
        // the code below.
        outwards = -outwards;
        above = -above;
    }
    // Height lost for each unit travelled. With above 5, radius 1 and descent 0.5, the ball
    // reaches the plane after 8 units, so a line of 6 ends too early.
    const double descent = -glm::dot(direction, outwards);
    if (above - radius > descent * distance) return isBehind;  // the line ends before the triangle's plane

    // A point on the seam of two triangles belongs to both.
    const auto isWithin = [&](const Point& p) {
        // The edges run around the unflipped normal, so a flip is undone for this test.
        const Point up = isBehind ? -outwards : outwards;
        const double tolerance = -1e-9 * size;
        return glm::dot(glm::cross(b - a, p - a), up) >= tolerance &&
               glm::dot(glm::cross(c - b, p - b), up) >= tolerance &&
               glm::dot(glm::cross(a - c, p - c), up) >= tolerance;
    };
    if (above < radius) {
        const double reach = radius * radius;
        if (isWithin(origin - outwards * above) || squareDistance(origin, a, b) < reach ||
            squareDistance(origin, b, c) < reach || squareDistance(origin, c, a) < reach) {
            hitAtStart();
            return isBehind;
        }
    } else if (descent > 0) {
        const double after = (above - radius) / descent;
        const Point touched = origin + direction * after - outwards * radius;
        if (isWithin(touched)) {
            // A first hit exactly at the end of the line still counts; among equals the earlier
            // one stays.
            if (after < distance || !isHit) {
                isHit = true;
                distance = after;
                point = touched;
                normal = outwards;
            }
            return isBehind;
        }
    }
    if (radius > 0) {
        testEdge(a, b, 0);
        testEdge(b, c, 0);
        testEdge(c, a, 0);
    }
    return isBehind;
}

void Sweep::testCapsule(const Point& a, const Point& b, double thickness) {
    const double reach = thickness + radius;
    if (squareDistance(origin, a, b) < reach * reach)
        hitAtStart();
    else
        testEdge(a, b, thickness);
}

void Sweep::testEdge(const Point& a, const Point& b, double thickness) {
    const double length = glm::length(b - a);
    if (length > 0) {
        // Seen along the edge, the ball meets a circle.
        const Point along = (b - a) / length, start = origin - a;
        const Point movement = direction - along * glm::dot(direction, along);
        const Point from = start - along * glm::dot(start, along);
        const double reach = radius + thickness, speed = glm::dot(movement, movement);
        if (speed > 1e-18) {
            const double nearest = -glm::dot(from, movement) / speed;
            const Point gap = from + movement * nearest;
            const double within = reach * reach - glm::dot(gap, gap);
            // Passing outside the endless cylinder around the edge also rules out the balls at its
            // ends, which lie within it.
            if (within < 0) return;
            // Goes back from the closest approach by half the chord. With reach 1, a gap of 0.6
            // and a speed of 1, contact comes 0.8 before it.
            const double after = nearest - std::sqrt(within / speed);
            const double part = glm::dot(start + direction * after, along);
            // Contact beyond either end is not on the edge, so the end balls decide instead.
            if (after >= 0 && part >= 0 && part <= length) return hit(after, a + along * part, thickness);
        }
    }
    testSphere(a, thickness);
    testSphere(b, thickness);
}

void Sweep::testSphere(const Point& center, double thickness) {
    const double nearest = glm::dot(center - origin, direction), reach = radius + thickness;
    const Point gap = origin + direction * nearest - center;
    const double within = reach * reach - glm::dot(gap, gap);
    // If the start is already inside the ball, the root exceeds `nearest` and the distance becomes
    // 0.
    if (within >= 0 && nearest >= 0) hit(std::max(nearest - std::sqrt(within), 0.0), center, thickness);
}

void Sweep::hit(double after, const Point& center, double thickness) {
    if (after > distance || (isHit && after == distance)) return;
    isHit = true;
    distance = after;
    normal = glm::normalize(origin + direction * after - center);
    point = center + normal * thickness;
}

// An overlap at the start has no single touching point, so the origin is reported, with a normal
// straight against the movement.
void Sweep::hitAtStart() {
    isHit = true;
    distance = 0;
    point = origin;
    normal = -direction;
}

}  // namespace engine
