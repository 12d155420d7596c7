/*
 * Moves agents along their paths by steering a heading and a pace, like a vehicle, instead of
 * sliding them from corner to corner. navigate() takes the place and heading from the object, runs
 * short steps on m_spot and m_heading, and writes the result back once. In a step, steer() picks
 * the wanted speeds from the path, the land and the other agents; step() then approaches them
 * within the limits of acceleration. Agents see each other through s_agents, which onEnable() and
 * onDisable() keep up to date.
 */
#include "engine/navigation/NavMeshAgent.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

// Not owned: onDisable() has to run before an agent is destroyed, or a dangling pointer stays
// here.
static std::vector<NavMeshAgent*> s_agents;

// Longer frames are split, so that curves stay fine at a low frame rate: 0.05 s becomes two steps
// of 0.025 s.
static constexpr float LongestStep = 1.0f / 30;             // seconds
static constexpr float TurnRampTime = 0.25f;                // seconds to reach its full turning speed
static constexpr float SidewaysAcceleration = 6;            // m/s^2: highest sideways acceleration in a curve
static constexpr float SlightTurn = 0.15f;                  // radians: for smaller turns the land's edge is ignored
static constexpr float CornerReached = 0.3f;                // metres
static constexpr float Apart = 0.3f, LookAheadTime = 1.5f;  // metres between passing agents, seconds to look ahead

static Vec2 flat(Vec3 v) {
    return {v.x, v.z};
}
static Vec2 directionOf(float heading) {
    return {std::sin(heading), std::cos(heading)};
}
// Radians from one direction to another, to the right.
static float angleBetween(Vec2 from, Vec2 to) {
    return std::atan2(from.y * to.x - from.x * to.y, glm::dot(from, to));
}

void NavMeshAgent::onEnable() {
    s_agents.push_back(this);
}

void NavMeshAgent::onDisable() {
    std::erase(s_agents, this);
    resetPath();
    m_velocity = Vec3(0);
    m_pace = m_turn = 0;
}

// --- path ---

float NavMeshAgent::leastDistance(const NavMeshAgent& other) const {
    return radius + other.radius + Apart;
}

const NavMeshAgent* NavMeshAgent::neighbourAt(Vec3 place) const {
    const auto found = std::ranges::find_if(s_agents, [&](const NavMeshAgent* other) {
        return other != this && glm::distance(flat(other->object().position()), flat(place)) < leastDistance(*other);
    });
    return found == s_agents.end() ? nullptr : *found;
}

bool NavMeshAgent::warp(Vec3 position) {
    const NavMesh* const mesh = NavMesh::current();
    if (!mesh || !mesh->findSpot(position, m_spot)) return false;
    constexpr int Tries = 60;
    // Turns by 2.4 radians a try while the distance grows with the square root, which spreads the
    // tries evenly: 0.4 m at the first, about 3.1 m at the 59th. If that one is taken too, it is
    // used all the same.
    for (int i = 1; i < Tries && neighbourAt(m_spot.place); ++i) {  // looks around in a spiral
        const auto step = static_cast<float>(i);
        const Vec2 aside = directionOf(2.4f * step) * 0.4f * std::sqrt(step);
        mesh->findSpot(position + Vec3(aside.x, 0, aside.y), m_spot);
    }
    resetPath();
    m_velocity = Vec3(0);
    m_pace = m_turn = 0;
    object().setPosition(m_spot.place);
    return true;
}

// The status is reset first, so that a missing mesh counts as a failure even if `path` holds an
// older result. A partial path counts as a success.
bool NavMeshAgent::calculatePath(Vec3 to, NavMeshPath& path, uint32_t areas) const {
    const NavMesh* const mesh = NavMesh::current();
    path.status = NavMeshPath::Status::Invalid;
    if (mesh) mesh->findPath(object().position(), to, areas, path);
    return path.status != NavMeshPath::Status::Invalid;
}

bool NavMeshAgent::setDestination(Vec3 position) {
    m_hasPath = calculatePath(position, m_path);
    m_nextCorner = 0;
    if (m_hasPath) m_destination = m_path.corners.back();
    return m_hasPath;
}

bool NavMeshAgent::setPath(const NavMeshPath& path) {
    if (path.status == NavMeshPath::Status::Invalid || path.corners.empty()) return false;
    m_path = path;
    m_hasPath = true;
    m_nextCorner = 0;
    m_destination = m_path.corners.back();
    return true;
}

// Leaves m_pace alone: navigate() goes on without a path until the pace has run down to 0.
void NavMeshAgent::resetPath() {
    m_hasPath = false;
}

float NavMeshAgent::remainingDistance() const {
    if (!m_hasPath) return 0;
    return pathLengthFrom(flat(object().position()));
}

float NavMeshAgent::pathLengthFrom(Vec2 from) const {
    float distance = 0;
    for (size_t i = m_nextCorner; i < m_path.corners.size(); ++i) {
        distance += glm::distance(from, flat(m_path.corners[i]));
        from = flat(m_path.corners[i]);
    }
    return distance;
}

float NavMeshAgent::stepSpeed() const {
    return m_isStopped ? 0 : std::max(glm::length(m_velocity), std::abs(m_turn) * wideTurnRadius());
}

// m_pace is kept for going on later. The velocity is cleared here because navigate() returns early
// while stopped, and other agents read it to avoid this one.
void NavMeshAgent::setStopped(bool isStopped) {
    m_isStopped = isStopped;
    if (isStopped) m_velocity = Vec3(0);
}

// --- walking ---

void NavMeshAgent::navigate() {
    const NavMesh* const mesh = NavMesh::current();
    const float seconds = gameClock().deltaTime;
    if (!mesh || m_isStopped || seconds <= 0) return;
    if (!m_hasPath && m_pace <= 0) {
        m_velocity = Vec3(0);
        return;
    }
    const Vec3 start = object().position();
    // Other code may have moved the object.
    if ((!mesh->isOwn(m_spot) || glm::distance(start, m_spot.place) > 0.01f) && !mesh->findSpot(start, m_spot)) return;
    // Taken after a possible findSpot(), so that a jump made by other code does not count as
    // velocity.
    const Vec3 from = m_spot.place, forward = object().forward();
    const float heading = m_heading = std::atan2(forward.x, forward.z);

    const int steps = static_cast<int>(std::ceil(seconds / LongestStep));
    for (int i = 0; i < steps; ++i) step(*mesh, seconds / static_cast<float>(steps));

    object().setPosition(m_spot.place);
    // Only the change of heading is applied, about the vertical axis, which keeps the tilt that
    // the object already has.
    object().setRotation(glm::normalize(glm::angleAxis(m_heading - heading, Vec3(0, 1, 0)) * object().rotation()));
    m_velocity = (m_spot.place - from) / seconds;
    if (updateUpAxis) tiltToSlope(*mesh, seconds);
}

void NavMeshAgent::step(const NavMesh& mesh, float seconds) {
    float pace = 0, turn = 0;  // the wanted speeds; they are reached gradually
    if (m_hasPath) steer(mesh, pace, turn);
    const float change = acceleration * seconds, turnChange = glm::radians(angularSpeed) * seconds / TurnRampTime;
    m_pace += std::clamp(pace - m_pace, -change, change);
    m_turn += std::clamp(turn - m_turn, -turnChange, turnChange);
    // A curve of radius r needs a turn of pace / r, so the turning speed falls to 0 along with the
    // pace.
    const float tightest = m_pace / tightTurnRadius();
    m_turn = std::clamp(m_turn, -tightest, tightest);
    m_heading += m_turn * seconds;
    const Vec2 movement = directionOf(m_heading) * m_pace * seconds;
    const Vec2 wanted = flat(m_spot.place) + movement;
    mesh.move(m_spot, {wanted.x, 0, wanted.y});
    m_isHindered = glm::distance(wanted, flat(m_spot.place)) > 0.1f * glm::length(movement);
    // At the land's edge it slows down and turns away instead of sliding along.
    const float slow = tightTurnRadius() * glm::radians(angularSpeed);
    if (m_isHindered && m_pace > slow) m_pace = std::max(m_pace - 3 * change, slow);
}

// Computes the speed and the turning speed that it wants to have.
void NavMeshAgent::steer(const NavMesh& mesh, float& pace, float& turn) {
    const float remaining = findCorner(mesh);
    if (!m_hasPath) return;
    // Exactly 0 would hardly ever be hit, hence the 5 cm. The wanted speeds stay 0, and it rolls
    // to a stop.
    if (remaining <= std::max(arrivalDistance(), 0.05f)) return resetPath();

    const Vec2 ahead = flat(m_path.corners[m_nextCorner] - m_spot.place);
    const float distance = std::max(glm::length(ahead), 1e-4f);
    const float angle = angleBetween(directionOf(m_heading), avoidOthers(ahead / distance, remaining));
    const float size = std::abs(angle);
    // A place close beside it lies inside its usual curve and needs a tighter one.
    float turnRadius = wideTurnRadius();
    // A circle of radius r that starts along the heading meets a line at the angle a after 2 * r *
    // sin(a). With r = 1 m, a place 1 m straight to the side is nearer than 2 m and gets a radius
    // of 0.5 m.
    if (distance < 2 * turnRadius * (size < glm::half_pi<float>() ? std::sin(size) : 1.0f)) turnRadius = distance / 2;
    pace = std::min(speed, SidewaysAcceleration / std::max(std::abs(m_turn), 0.01f));
    // The highest pace from which it can still stop in time: 2 m/s with 0.25 m left and an
    // acceleration of 8.
    if (autoBraking) pace = std::min(pace, std::sqrt(2 * acceleration * std::max(remaining - stoppingDistance, 0.0f)));
    limitToLand(mesh, size, pace, turnRadius);

    const float most = glm::radians(angularSpeed) * (m_isHindered ? 0.5f : 1.0f);
    const float fastest = std::min(most, m_pace / std::max(turnRadius, tightTurnRadius()));
    // The same braking rule for the turn, so that it fades out at the wanted direction instead of
    // swinging past it.
    turn = std::copysign(std::min(fastest, std::sqrt(2 * most / TurnRampTime * size)), angle);
}

// Skips corners that it has reached or can cut. Returns the remaining length of the path.
float NavMeshAgent::findCorner(const NavMesh& mesh) {
    // A wide curve may have carried it behind a corner of the land: the path is searched again.
    if (m_isHindered) setDestination(m_destination);
    if (!m_hasPath) return 0;
    const std::vector<Vec3>& corners = m_path.corners;
    const Vec2 place = flat(m_spot.place);
    // The last corner is never skipped, so m_nextCorner stays a valid index. A share of exactly 1
    // means that the straight line to the corner after this one is free.
    while (m_nextCorner + 1 < corners.size() && (glm::distance(place, flat(corners[m_nextCorner])) < CornerReached ||
                                                 mesh.walkableShare(m_spot, corners[m_nextCorner + 1]) == 1))
        ++m_nextCorner;
    return pathLengthFrom(place);
}

// Limits the speed and the curve where it has to turn, now or at the next corner, so that it stays on the land.
void NavMeshAgent::limitToLand(const NavMesh& mesh, float angle, float& pace, float& turnRadius) const {
    const std::vector<Vec3>& corners = m_path.corners;
    const Vec2 toCorner = flat(corners[m_nextCorner] - m_spot.place);
    const float distance = glm::length(toCorner), most = std::max(glm::radians(angularSpeed), 0.1f);
    const float look = m_pace / most + wideTurnRadius();
    const bool isLast = m_nextCorner + 1 == corners.size();
    const float bend = isLast || distance > look
                           ? 0
                           : std::abs(angleBetween(toCorner, flat(corners[m_nextCorner + 1] - corners[m_nextCorner])));
    if (angle <= SlightTurn && bend <= SlightTurn) return;

    const float reach = look + wideTurnRadius();
    const Vec2 ahead = directionOf(m_heading) * reach;
    const float room = reach * mesh.walkableShare(m_spot, m_spot.place + Vec3(ahead.x, 0, ahead.y));
    if (angle > SlightTurn && room < look) {
        // A curve reaches forward by its radius at most, so half the room leaves the other half in
        // reserve.
        turnRadius = std::min(turnRadius, room / 2);
        pace = std::min(pace, std::max(room / 2, tightTurnRadius()) * most);
    }
    if (bend > SlightTurn) {
        const float radiusThere = std::clamp((room - distance) / 2, tightTurnRadius(), wideTurnRadius());
        // Slight bends cost little speed: 0.2 radians leave 80 %. From 1 radian on, the radius
        // alone decides.
        const float paceThere = std::max(radiusThere * most, speed * (1 - bend));
        // Faster is allowed further away, as long as it can brake to paceThere by the corner: with
        // an acceleration of 8, 1 m/s there allows 3 m/s at 0.5 m.
        pace = std::min(pace, std::sqrt(paceThere * paceThere + 2 * acceleration * distance));
    }
}

// The distance from the destination at which it has arrived. If another agent stands there, a place beside that one is
// enough.
float NavMeshAgent::arrivalDistance() const {
    const NavMeshAgent* other = neighbourAt(m_destination);
    return other ? std::max(stoppingDistance, 2 * leastDistance(*other)) : stoppingDistance;
}

Vec2 NavMeshAgent::avoidOthers(Vec2 course, float remaining) const {
    const Vec2 place = flat(m_spot.place);
    // Starts at the remaining path, so agents farther away than that do not matter; then it
    // shrinks to the nearest one in the way.
    float nearest = std::min(remaining, 1e9f);
    Vec2 past = course;
    for (const NavMeshAgent* other : s_agents) {
        if (other == this || other->avoidancePriority > avoidancePriority) continue;
        const Vec2 there = flat(other->object().position()) - place;
        const float distance = std::max(glm::length(there), 0.01f), room = leastDistance(*other);
        const bool isNearing = glm::dot(course * m_pace - flat(other->m_velocity), there) > 0;
        const float aside = angleBetween(course, there);
        // The last test is the sideways miss: 4 m away at 10 degrees is 0.69 m, less than a room
        // of 1.3 m, so that one is in the way.
        if (!isNearing || distance > nearest ||
            distance > room + LookAheadTime * (m_pace + glm::length(other->m_velocity)) ||
            glm::dot(there, course) <= 0 || std::abs(std::sin(aside)) * distance >= room)
            continue;
        nearest = distance;
        // Angle between the other's centre and a line that just passes it: asin(1.3 / 2.6) is 30
        // degrees. Closer than `room` it is capped at 90.
        const float clear = std::asin(std::min(room / distance, 1.0f));
        // With that angle, one standing 10 degrees to the right is passed 20 degrees to the left
        // of the course. Two that meet head-on both turn left and so part.
        past = directionOf(std::atan2(course.x, course.y) + aside + (aside >= 0 ? -clear : clear));
    }
    return past;
}

void NavMeshAgent::tiltToSlope(const NavMesh& mesh, float seconds) {
    const Vec3 up = mesh.normal(m_spot.place), ahead(std::sin(m_heading), 0, std::cos(m_heading));
    // Without its share along `up`, `ahead` lies in the slope, at right angles to the normal.
    const Quat wanted = lookRotation(ahead - up * glm::dot(ahead, up), up);
    object().setRotation(glm::slerp(object().rotation(), wanted, std::min(seconds * 5, 1.0f)));
}

REGISTER_COMPONENT(NavMeshAgent).forBundles();

}  // namespace engine
