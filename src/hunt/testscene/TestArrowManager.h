#pragma once

// For a developer's test scene: the space key shoots an arrow ahead and leaves markers along its path.

#include <vector>

#include "core/MonoSingleton.h"
#include "hunt/archer/ArrowObject.h"

namespace archery {

class TestArrowManager : public MonoSingleton<TestArrowManager> {
public:
    void OnAwake() override;
    void lateUpdate() override;

    ArrowObject* CreateArrow(Vec3 pos);  // null without a template
    bool CalculateArrowMove(const ArrowObject* arrow, Vec3 forward);
    Routine ArrowMoveCoroutine();  // an arrow flies along the path found last

    const std::vector<Vec3>& ListPos() const { return m_listPos; }

    Ref<SceneObject> m_objArrow;  // the template
    Ref<Transform> m_TempParent;  // parent of the markers
    int32_t m_Managerindex = 0;   // 1: the arrow falls faster and faster; otherwise evenly
    float m_Gravity = 1.5f;
    int32_t m_FPS = 10;  // points of the path in a second
    int32_t m_Sec = 5;
    float m_Speed = 4;
    uint32_t m_LayerMask = ~0u;  // layers that stop the arrow
    FIELDS(TestArrowManager, m_objArrow, m_TempParent, m_Managerindex, m_Gravity, m_FPS, m_Sec, m_Speed, m_LayerMask)

private:
    std::vector<Vec3> m_listPos;
    std::vector<Ref<SceneObject>> m_listArrows;
};

}  // namespace archery
