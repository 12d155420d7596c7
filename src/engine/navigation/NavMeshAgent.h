#pragma once

// Walks its object along the navigation mesh, turning it where it goes. Having arrived, it drops its path.

#include "engine/navigation/NavMesh.h"

namespace engine {

class NavMeshAgent : public Component {
public:
    float speed = 3.5f;
    float acceleration = 8;
    float angularSpeed = 120;  // degrees a second
    float radius = 0.5f;
    float stoppingDistance = 0;  // nearer to the destination than this it has arrived
    bool autoBraking = true;     // slows down before it arrives
    bool updateUpAxis = true;    // leans with the slope
    int avoidancePriority = 50;  // of two that meet, the one with the higher number makes way

    void onEnable() override;
    void onDisable() override;
    void navigate() override;

    bool warp(Vec3 position);
    bool setDestination(Vec3 position);  // false when there is no mesh
    bool setPath(const NavMeshPath& path);
    bool calculatePath(Vec3 to, NavMeshPath& path, uint32_t areas = NavMesh::AllAreas) const;
    void resetPath();

    bool hasPath() const { return m_hasPath; }
    bool pathPending() const { return false; }  // ways are found at once
    Vec3 destination() const { return m_destination; }
    float remainingDistance() const;
    Vec3 velocity() const { return m_velocity; }
    bool isStopped() const { return m_isStopped; }
    void setStopped(bool isStopped) { m_isStopped = isStopped; }

    FIELDS(NavMeshAgent, speed, acceleration, angularSpeed, radius, stoppingDistance, autoBraking, updateUpAxis,
           avoidancePriority)

private:
    NavMeshPath m_path;
    size_t m_nextCorner = 0;
    Vec3 m_destination{0};
    Vec3 m_velocity{0};
    bool m_hasPath = false;
    bool m_isStopped = false;
};

}  // namespace engine
