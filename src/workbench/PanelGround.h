#pragma once

// A page for developers: shows a hunting ground without a server, to look at it and to tune animals (tools/ground, or
// hunt --scene Ground). A drag turns the camera, the wheel moves it. While the camera follows an animal, a drag moves
// the camera around it.

#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/ui/UILabel.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class Animal;

// What to show first, from the command line.
struct GroundChoice {
    std::string map = "MapForest";
    int preset = 1;
    std::vector<std::string> animals;  // names of their models; empty: the stage's own
    unsigned seed = 1;
};

class PanelGround : public UIPopupPanel {
public:
    inline static GroundChoice s_choice;

    Ref<SceneObject> m_objView;  // receives the drags
    Ref<SceneObject> m_btnGround, m_btnPreset, m_btnFollow, m_btnStartle, m_btnHit, m_btnShot;
    Ref<UILabel> m_labelInfo;
    FIELDS_DERIVED(PanelGround, UIPopupPanel, m_objView, m_btnGround, m_btnPreset, m_btnFollow, m_btnStartle, m_btnHit,
                   m_btnShot, m_labelInfo)

    void awake() override;
    void start() override;
    void cameraUpdate() override;
    void OnBackButton() override;

    void ShowGround(const std::string& map);

private:
    Routine load();
    void nextGround();
    void follow();
    void hit();
    Routine shoot();  // at the followed animal; looks like the killing shot of a hunt
    void showInfo();

    RoutineSlot m_load, m_shot;
    Ref<Camera> m_Camera;
    Ref<Animal> m_followed;
    int m_followedIndex = -1;
    Vec3 m_eye{0.4f, 1.8f, -1.8f};
    float m_yaw = 0, m_pitch = 0, m_distance = 7;
};

}  // namespace archery
