/*
 * Writes a random number to the animator's IdleNum whenever an idle state begins; without an
 * m_Target, the end of the state goes unreported.
 */
#include "hunt/animals/AnimalIdleSMB.h"

#include "engine/base/Random.h"
#include "hunt/animals/Animal.h"

namespace archery {

REGISTER_STATE_BEHAVIOUR(AnimalIdleSMB);

void AnimalIdleSMB::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) {
    animator.SetInteger("IdleNum", randomRange(0, m_IdleCount));
}

void AnimalIdleSMB::OnStateExit(Animator&, const AnimatorStateInfo&, int) {
    if (m_Target) m_Target->OnStateExit(true, false);
}

}  // namespace archery
