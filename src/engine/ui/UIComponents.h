#pragma once

// Makes the interface's components known to content, and the kinds of assets that they show: Texture,
// Font and UIAtlas.

namespace engine {

class ComponentRegistry;

void registerUiComponents(ComponentRegistry& registry);

}  // namespace engine
