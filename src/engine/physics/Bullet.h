#pragma once

// Where our places become Bullet's. Numbers pass as they are: Bullet's sums hold in a left-handed space as
// well, and the one thing that tells the hands apart, which side of a face is its front, is left to Sweep.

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
