#pragma once

namespace engine {
class ComponentRegistry;
}

namespace archery {

// Makes the shared panels and their parts known to content.
void registerPanelComponents(engine::ComponentRegistry& registry);

}  // namespace archery
