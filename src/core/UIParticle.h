#pragma once

// Particles of the interface: its object's emitter, drawn among the widgets where this one's depth says. They
// measure in the interface's units.

#include "engine/particles/ParticleEmitter.h"
#include "engine/ui/UIWidget.h"

namespace archery {

class UIParticle : public engine::UIWidget {
public:
    void awake() override;
    FIELDS_DERIVED(UIParticle, UIWidget)

protected:
    uint64_t looks() const override;
    void fill(engine::UICanvas& canvas) override;
    engine::TexturePointer picture() const override;

private:
    engine::Ref<engine::ParticleEmitter> m_emitter;
};

}  // namespace archery
