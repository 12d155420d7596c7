#include "ingame/display/UIAnimalFindDir.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalFindDir);

void UIAnimalFindDir::SetAnimalPos(Vec3 position) {
    const bool isElsewhere = position != Vec3(0);
    if (activeSelf() != isElsewhere) SetActive(isElsewhere);
    if (!isElsewhere || !m_trDirection) return;
    const Vec3 direction = glm::normalize(position);
    const float angle = glm::degrees(std::acos(std::clamp(direction.x, -1.0f, 1.0f)));
    m_trDirection->setLocalEulerAngles({0, 0, direction.y < 0 ? -angle : angle});
    m_trDirection->setLocalPosition(direction * m_Radius);
}

}  // namespace archery
