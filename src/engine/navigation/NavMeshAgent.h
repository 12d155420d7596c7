#pragma once

// Walks its object along the navigation mesh. It always moves the way it faces and turns in curves, the tighter the
// slower it is; it cannot turn on the spot. On arrival it drops its path and slows down to a stop.
//
// Agents that meet avoid each other: the one with the higher avoidancePriority makes way, with equal ones both do.

#include <algorithm>

#include "engine/navigation/NavMesh.h"

namespace engine {

class NavMeshAgent : public Component {
public:
    float speed = 3.5f;
    float acceleration = 8;
    float angularSpeed = 120;  // degrees a second, at most
    float radius = 0.5f;
    float stoppingDistance = 0;  // metres from the destination at which it has arrived
    bool autoBraking = true;     // slows down before it arrives
    bool updateUpAxis = true;    // tilts its object with the slope
    int avoidancePriority = 50;

    void onEnable() override;
    void onDisable() override;
    void navigate() override;

    // Jumps to the nearest place on the mesh, or beside the agents that already stand there, and stops.
    bool warp(Vec3 position);
    bool setDestination(Vec3 position);  // false if no path is found
    bool setPath(const NavMeshPath& path);
    bool calculatePath(Vec3 to, NavMeshPath& path, uint32_t areas = NavMesh::AllAreas) const;
    void resetPath();

    bool hasPath() const { return m_hasPath; }
    bool pathPending() const { return false; }  // paths are found at once
    Vec3 destination() const { return m_destination; }
    float remainingDistance() const;  // along the path; 0 without one
    Vec3 velocity() const { return m_velocity; }
    // How fast its feet move, for the walking animation: turning takes steps, too.
    float stepSpeed() const;
    bool isStopped() const { return m_isStopped; }
    // Stops at once. When released, it goes on at its former speed.
    void setStopped(bool isStopped);

    FIELDS(NavMeshAgent, speed, acceleration, angularSpeed, radius, stoppingDistance, autoBraking, updateUpAxis,
           avoidancePriority)

private:
    void step(const NavMesh& mesh, float seconds);
    void steer(const NavMesh& mesh, float& pace, float& turn);
    float findCorner(const NavMesh& mesh);
    void limitToLand(const NavMesh& mesh, float angle, float& pace, float& turnRadius) const;
    float pathLengthFrom(Vec2 place) const;
    // Radius of its usual curves, and of the tightest possible one.
    float wideTurnRadius() const { return std::max(radius, 0.05f) * 2; }
    float tightTurnRadius() const { return std::max(radius, 0.05f) * 0.5f; }
    float leastDistance(const NavMeshAgent& other) const;  // of their centres; closer agents would touch
    const NavMeshAgent* neighbourAt(Vec3 place) const;     // an agent that this one would touch there, or null
    float arrivalDistance() const;
    Vec2 avoidOthers(Vec2 course, float remaining) const;
    void tiltToSlope(const NavMesh& mesh, float seconds);

    NavMeshPath m_path;
    size_t m_nextCorner = 0;
    Vec3 m_destination{0};
    NavMesh::Spot m_spot;
    Vec3 m_velocity{0};
    float m_heading = 0;  // radians to the right of the z axis
    float m_pace = 0;     // metres a second
    float m_turn = 0;     // radians a second
    bool m_hasPath = false;
    bool m_isStopped = false;
    bool m_isHindered = false;  // the land's edge is in its way
};

}  // namespace engine
