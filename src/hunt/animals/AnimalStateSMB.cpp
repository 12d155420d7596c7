/*
 * Forwards each state's end, with its animator, to the AnimalManager, and drops it if there is no
 * manager.
 */
#include "hunt/animals/AnimalStateSMB.h"

#include "hunt/animals/AnimalManager.h"

namespace archery {

REGISTER_STATE_BEHAVIOUR(AnimalStateSMB);

void AnimalStateSMB::OnStateExit(Animator& animator, const AnimatorStateInfo& info, int) {
    if (AnimalManager* manager = AnimalManager::Existing()) manager->OnAnimalStateExit(animator, info);
}

}  // namespace archery
