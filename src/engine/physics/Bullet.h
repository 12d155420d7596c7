#pragma once

// Converts vectors and rotations to Bullet's types and back. The numbers stay the same, because Bullet's calculations
// also hold in a left-handed space. Only the front side of a face would differ; Sweep takes care of that.

#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <LinearMath/btConvexHullComputer.h>
#include <btBulletDynamicsCommon.h>

#include "engine/base/Math.h"

namespace engine {

inline btVector3 toBullet(Vec3 v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion toBullet(Quat q) {
    return {q.x, q.y, q.z, q.w};
}
inline Vec3 fromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quat fromBullet(const btQuaternion& q) {
    return {q.w(), q.x(), q.y(), q.z()};
}

}  // namespace engine
