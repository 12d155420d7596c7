#pragma once

namespace engine {
class ComponentRegistry;
}

namespace archery {

// Makes the small components of this folder known to content.
void registerCoreComponents(engine::ComponentRegistry& registry);

}  // namespace archery
