/*
 * Shoots a test arrow on each press of space and marks the points of its path with copies of the
 * template. The path is computed in one go and kept in m_listPos, from which a coroutine can fly
 * an arrow in real time. Every copy is made by CreateArrow, which lists it for removal at the next
 * press.
 */
#include "hunt/testscene/TestArrowManager.h"

#include "core/CommonDefine.h"
#include "core/TimeHelper.h"
#include "core/Utility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "ui/panels/InputHelper.h"

namespace archery {

REGISTER_COMPONENT(TestArrowManager);

void TestArrowManager::OnAwake() {
    m_LayerMask = ~layerMask(CommonDefine::Layer_Arrow, CommonDefine::Layer_Player, CommonDefine::Layer_MoveArrow,
                             CommonDefine::Layer_Leaf);
}

void TestArrowManager::lateUpdate() {
    if (!InputHelper::IsPressedSpace()) return;
    for (const auto& arrow : m_listArrows)
        if (arrow) arrow->destroy();
    m_listArrows.clear();
    CalculateArrowMove(CreateArrow(object().position()), object().forward());
}

ArrowObject* TestArrowManager::CreateArrow(Vec3 pos) {
    if (!m_objArrow) return nullptr;
    SceneObject* const made = SceneObject::instantiate(*m_objArrow);
    made->setLocalRotation(Quat(1, 0, 0, 0));
    made->setPosition(pos);
    made->setActive(true);
    m_listArrows.push_back(made);
    return made->getComponent<ArrowObject>();
}

// False only without an arrow, and then the former path stays. After a hit the result is still
// true, and the path ends at the last free point.
bool TestArrowManager::CalculateArrowMove(const ArrowObject* arrow, Vec3 forward) {
    if (!arrow) return false;
    const auto fps = static_cast<float>(m_FPS), sec = static_cast<float>(m_Sec);
    const int count = m_FPS * m_Sec;
    const Vec3 start = arrow->object().position(), step = forward * (m_Speed / fps);
    m_listPos = {start};
    for (int i = 0; i < count; ++i) {
        const Vec3 previous = m_listPos.back();
        // An even fall: with the defaults each point lies 1.5 / (10 * 5) = 0.03 lower than a
        // straight flight would put it.
        Vec3 point = previous + step - Vec3(0, m_Gravity / static_cast<float>(count), 0);
        if (m_Managerindex == 1) {
            // The fall comes to m_Gravity * (time / m_Sec) squared: with the defaults 0.06 after
            // one second and 0.96 after four.
            const float time = static_cast<float>(i) / fps, gravity = -2 * m_Gravity / (sec * sec);
            point = start + step * static_cast<float>(i + 1) + Vec3(0, 0.5f * gravity * time * time, 0);
        }
        const Vec3 way = point - previous;
        if (Physics::Instance().raycast(previous, way, glm::length(way), m_LayerMask)) break;
        if (const ArrowObject* const marker = CreateArrow(point)) {
            marker->object().setParent(m_TempParent.get());
            marker->object().setRotation(lookRotation(way));
            marker->object().name = Utility::SafeStringFormat("{0}_{1}", i, m_Managerindex);
        }
        m_listPos.push_back(point);
    }
    return true;
}

Routine TestArrowManager::ArrowMoveCoroutine() {
    constexpr float PointTime = 0.05f;
    if (m_listPos.empty()) co_return;
    // A copy, because a new shot may replace m_listPos while this waits for a frame.
    const std::vector<Vec3> points = m_listPos;
    Ref<ArrowObject> arrow = CreateArrow(points[0]);
    if (points.size() < 3) co_return;
    const float start = TimeHelper::time();
    size_t pair = 0;
    while (true) {
        // Counted in path segments, whatever m_FPS is: 0.12 seconds give 2.4, so 40% of the way
        // from point 2 to point 3.
        const float at = (TimeHelper::time() - start) / PointTime;
        const auto now = static_cast<size_t>(at);
        if (now + 1 >= points.size()) break;
        // A new segment gets a fresh arrow and the former one stays behind; a long frame may skip
        // segments.
        if (now != pair) arrow = CreateArrow(points[pair = now]);
        if (!arrow) co_return;
        arrow->object().setRotation(lookRotation(points[pair + 1] - points[pair]));
        arrow->SetPos(glm::mix(points[pair], points[pair + 1], at - static_cast<float>(pair)));
        co_await nextFrame();
    }
    if (arrow) arrow->SetPos(points.back());
}

}  // namespace archery
