#pragma once

namespace engine {
class ComponentRegistry;
}

namespace archery {

// Makes every class of the game known that content may create.
void registerGameComponents(engine::ComponentRegistry& registry);

}  // namespace archery
