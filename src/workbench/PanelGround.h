#pragma once

// A hunting ground to look at and to tune animals on, without a server (tools/ground, or hunt --scene Ground).
// A drag turns the camera, the wheel moves it; with an animal in view it circles round that.

#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/ui/UILabel.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class Animal;

// What to begin with, from the command line.
struct GroundChoice {
    std::string map = "MapForest";
    int preset = 1;
    std::vector<std::string> animals;  // names of models; none: those of the stage
    unsigned seed = 1;
};

class PanelGround : public UIPopupPanel {
public:
    inline static GroundChoice s_choice;

    Ref<SceneObject> m_objView;  // takes the drags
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
    Routine shoot();  // at the animal in view, as a hunt shows the last arrow
    void showInfo();

    RoutineSlot m_load, m_shot;
    Ref<Camera> m_Camera;
    Ref<Animal> m_followed;
    int m_followedNumber = -1;
    Vec3 m_eye{0.4f, 1.8f, -1.8f};
    float m_yaw = 0, m_pitch = 0, m_distance = 7;
};

}  // namespace archery
