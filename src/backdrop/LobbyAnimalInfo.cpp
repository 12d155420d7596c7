/*
 * Where the camera stands depends on three factors: the position picked by SetCamPos, the radius
 * of the animal and the shape of the screen. cameraUpdate multiplies them each time it runs, so a
 * change in one of them needs no further call. The camera's target is made by Picture, on enabling
 * or on request, and dropped by onDisable together with the land model.
 */
#include "backdrop/LobbyAnimalInfo.h"

#include "core/CommonDefine.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/object/Resources.h"
#include "engine/ui/UIRoot.h"

namespace archery {

REGISTER_COMPONENT(LobbyAnimalInfo);

// Angle and field of view take effect at once. The position is only stored, because cameraUpdate
// still has to scale it by the animal's radius.
void LobbyAnimalInfo::SetCamPos(LobbyAnimalType type) {
    if (!m_camera) return;
    const auto look = [&](Vec3 place, float pitch, float fov) {
        m_CamPos = place;
        m_camera->fieldOfView = fov;
        m_camera->object().setLocalRotation(fromEuler({pitch, 0, 0}));
    };
    switch (type) {
        case LobbyAnimalType::AnimalBook:
            look(m_AnimalBookCamPos, m_AnimalBookPitch, m_AnimalBookFOV);
            break;
        case LobbyAnimalType::InGameResult:
            look(m_ResultCamPos, m_ResultPitch, m_ResultFOV);
            break;
        case LobbyAnimalType::Profile:
            look(m_ProfileCamPos, m_ProfilePitch, m_ProfileFOV);
            break;
    }
}

std::shared_ptr<RenderTexture> LobbyAnimalInfo::Picture() {
    if (!m_camera) return nullptr;
    const Vec2 size = UIRoot::screenSize();
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    // This is a reference, so the assignment below replaces the camera's own target. Whoever holds
    // the earlier texture keeps the old size until calling Picture again.
    std::shared_ptr<RenderTexture>& picture = m_camera->target;
    if (!picture || picture->width() != width || picture->height() != height)
        picture = std::make_shared<RenderTexture>(width, height);
    return picture;
}

void LobbyAnimalInfo::awake() {
    if (!m_camera) return;
    m_camera->cullingMask =
        layerMask(CommonDefine::Layer_Animal, CommonDefine::Layer_Player, CommonDefine::Layer_Stand);
}

void LobbyAnimalInfo::onEnable() {
    Picture();
    if (!m_Land) return;
    m_Land->model = resources().load<Model>(m_LandModel);
    m_Land->object().setActive(m_Land->model != nullptr);
}

void LobbyAnimalInfo::onDisable() {
    if (m_camera) m_camera->target = nullptr;
    if (m_Land) m_Land->model = nullptr;
}

static const ModelView* shownOn(const Transform& place) {
    // The first active child decides: if it has no ModelView, the result is null, even if a later
    // child has one.
    for (int i = 0; i < place.childCount(); ++i)
        if (place.child(i)->activeSelf()) return place.child(i)->getComponent<ModelView>();
    return nullptr;
}

void LobbyAnimalInfo::cameraUpdate() {
    const ModelView* animal = m_AnimalPos ? shownOn(*m_AnimalPos) : nullptr;
    if (m_Shade) m_Shade->setActive(animal != nullptr);
    if (animal) m_radius = animal->bounds().radius;
    constexpr float Upright = 9.0f / 16;
    // An aspect of 0.75 gives 0.75 / 0.5625 = 1.33, a third more distance. An aspect of 0.5 gives
    // 0.89, which is raised to 1, so narrow screens never bring the camera closer.
    const float room = std::max(Camera::s_screenAspect / Upright, 1.0f);
    if (m_camera) m_camera->object().setLocalPosition(m_CamPos * m_radius * room);
    if (m_Shade) m_Shade->setLocalScale(Vec3(m_radius));
}

}  // namespace archery
