/*
 * Keeps one entry per model that is faded and moves it towards transparent or opaque, depending on
 * whether the model is in the wanted list. ProcessTrasparent only picks the directions; the fade
 * routine does the work of each frame and runs until no entry is fading. Entries that have become
 * transparent stay, so that a later call can fade them back.
 */
#include "hunt/scenery/SeeThroughFader.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(SeeThroughFader).forBundles();

const TransparentData* SeeThroughFader::Find(const ModelView* model) const {
    const auto found = std::ranges::find(m_dicTargetData, model, [](const Target& t) { return t.model.get(); });
    return found == m_dicTargetData.end() ? nullptr : &found->data;
}

void SeeThroughFader::ProcessTrasparent(float fadein_time, float fadeout_time, float target_alpha) {
    // Must come first: the entry of a destroyed model holds null too, and a null left in the list
    // would make it look wanted.
    std::erase(m_listProcessTarget, nullptr);
    for (const auto& model : m_listProcessTarget)
        if (!Find(model.get())) m_dicTargetData.push_back({model, TransparentData(model.get())});
    for (Target& target : m_dicTargetData) {
        const bool isWanted = std::ranges::find(m_listProcessTarget, target.model) != m_listProcessTarget.end();
        // A fade that already heads the right way is left alone, so calling this every frame does
        // not restart it.
        if (isWanted && target.data.State() != TransparentState::ToTransparent)
            target.data.ChangeState(TransparentState::ToTransparent, target_alpha, fadeout_time);
        else if (!isWanted && target.data.State() != TransparentState::ToOpaque)
            target.data.ChangeState(TransparentState::ToOpaque, 1, fadein_time);
    }
    if (!m_TransparentCoroutine.isRunning()) m_TransparentCoroutine.play(this, fade());
}

Routine SeeThroughFader::fade() {
    const auto isFading = [](const Target& target) { return target.data.IsFading(); };
    while (std::ranges::any_of(m_dicTargetData, isFading)) {
        for (Target& target : m_dicTargetData) target.data.Advance(gameClock().realTime);
        std::erase_if(m_dicTargetData, [](Target& target) {
            const bool isOver = target.data.State() == TransparentState::ToOpaque && !target.data.IsFading();
            if (isOver) target.data.Reset();
            return isOver || !target.model;
        });
        co_await nextFrame();
    }
}

}  // namespace archery
