#pragma once

// Shows which part of a scroll view's content is visible. The foreground is the thumb, as long as that part.

#include "engine/ui/UISlider.h"

namespace engine {

class UIScrollBar : public UISlider {
public:
    FIELDS_DERIVED(UIScrollBar, UISlider)

    float barSize() const { return m_barSize; }
    void setBarSize(float size) {
        m_barSize = glm::clamp(size, 0.05f, 1.0f);
        refresh();
    }

protected:
    Part shownPart() const override {
        const float start = value() * (1 - m_barSize);
        return {start, start + m_barSize};
    }
    float valueAt(float share) const override { return m_barSize < 1 ? (share - m_barSize / 2) / (1 - m_barSize) : 0; }

private:
    float m_barSize = 1;
};

}  // namespace engine
