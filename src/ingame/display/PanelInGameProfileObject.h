#pragma once

// The mark over one animal's head. Shows the animal's health while it is wounded, the hit of an arrow, and that the
// animal has noticed the hunter. Follows the animal and switches itself off when the animal is gone.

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
    Ref<UILabel> m_labelClue;  // hint after a hit that did not kill
    FIELDS(PanelInGameProfileObject, m_HP, m_TargetNotice, m_DamageHit, m_DamageCritical, m_DamageMiss, m_labelClue)

    Animal* Target() const { return m_Target.get(); }
    bool IsEmptyObject() const { return !m_Target; }

    void SetTarget(Animal* animal);
    void SetDamage(bool isCritical, const std::string& clue);  // the animal has survived the hit
    void SetDetect();
    void SetKill();  // the animal is dead: hides the mark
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
    float m_Rate = 0.01538f;  // how much the scale shrinks per degree of the camera's field of view
    RoutineSlot m_AnimaitonCoroutine;
    bool m_isKillShot = false;
};

}  // namespace archery
