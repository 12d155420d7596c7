#pragma once

// The mark over one animal's head: its health while it is hurt, the blow of an arrow, the alarm. It follows the
// animal and frees itself when that is gone.

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animation.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISlider.h"
#include "hunt/animals/Animal.h"

namespace archery {

class PanelInGameProfileObject : public MonoBehaviourObject {
public:
    Ref<UISlider> m_HP;
    Ref<Animation> m_TargetNotice;
    Ref<Animation> m_DamageHit, m_DamageCritical, m_DamageMiss;
    Ref<UILabel> m_labelClue;  // why it still lives
    FIELDS(PanelInGameProfileObject, m_HP, m_TargetNotice, m_DamageHit, m_DamageCritical, m_DamageMiss, m_labelClue)

    Animal* Target() const { return m_Target.get(); }
    bool IsEmptyObject() const { return !m_Target; }

    void SetTarget(Animal* animal);
    void SetDamage(bool isCritical, const std::string& clue);  // it lives on
    void SetDetect();
    void SetKill();  // stays where the animal fell
    void SetVisibleHP(bool isVisible);
    void SetActive(bool state) override;

    void overlayUpdate() override;

private:
    void play(const Ref<Animation>& reaction, bool isHP);
    Routine showReaction(Ref<Animation> reaction, bool isHP);
    void stopReactions();
    float scale() const;
    void moveToHead();
    void keepClueInPicture();

    Ref<Animal> m_Target;
    float m_Rate = 0.01538f;  // of the scale, for each degree of the camera's view
    RoutineSlot m_AnimaitonCoroutine;
    bool m_isKillShot = false;
};

}  // namespace archery
