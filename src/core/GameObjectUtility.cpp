#include "core/GameObjectUtility.h"

namespace archery::GameObjectUtility {

void SafeSetActive(const Target& target, bool isActive) {
    if (auto* own = dynamic_cast<MonoBehaviourObject*>(target.component()))
        own->SetActive(isActive);
    else if (target.object())
        target.object()->setActive(isActive);
}

}  // namespace archery::GameObjectUtility
