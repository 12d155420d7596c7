#pragma once

// Draws the particles of its object's emitter among the widgets, ordered by this widget's depth. Sizes are in UI units.

#include "engine/particles/ParticleEmitter.h"
#include "engine/ui/UIWidget.h"

namespace archery {

class UIParticle : public engine::UIWidget {
public:
    void awake() override;
    FIELDS_DERIVED(UIParticle, UIWidget)

protected:
    uint64_t appearanceHash() const override;
    void fill(engine::UICanvas& canvas) override;
    engine::TexturePointer picture() const override;

private:
    engine::Ref<engine::ParticleEmitter> m_emitter;
};

}  // namespace archery
