/*
 * Clamps and stores the value, then refresh() makes the foreground show it, as a fill amount or a
 * drawn part, and moves the thumb.
 */
#include "engine/ui/UIProgressBar.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UIProgressBar);

void UIProgressBar::setValue(float newValue, bool notify) {
    newValue = newValue >= 0 ? std::min(newValue, 1.0f) : 0;  // also for NaN
    const bool isNew = newValue != value();
    m_value = newValue;
    refresh();
    // Comes last, so that handlers already see the new value and the redrawn bar.
    if (isNew && notify) onChange(newValue);
}

void UIProgressBar::refresh() {
    if (!foreground) return;
    Part part = shownPart();
    // Mirrors the part within the track: a value of 0.3 gives {0, 0.3}, which becomes {0.7, 1}.
    if (isReversed()) part = {1 - part.end, 1 - part.start};
    if (foreground->type == UIBasicSprite::Type::Filled)
        foreground->fillAmount = value();
    else if (isUpright())
        foreground->drawnPart = {0, part.start, 1, part.end - part.start};
    else
        foreground->drawnPart = {part.start, 0, part.end - part.start, 1};
    if (!thumb) return;

    // The thumb sits on the edge that moves with the value, which mirroring turns into the start.
    const float share = isReversed() ? part.start : part.end;
    const Rect track = foreground->localRect();
    const Vec3 end = foreground->object().transformPoint({track.x + track.width * (isUpright() ? 0.5f : share),
                                                          track.y + track.height * (isUpright() ? share : 0.5f), 0});
    thumb->setPosition(end);
}

}  // namespace engine
