#pragma once

// Makes models that block the view transparent: those in m_listProcessTarget fade to a given alpha, and those that are
// no longer in it fade back.

#include <list>

#include "hunt/scenery/TransparentData.h"

namespace archery {

class SeeThroughFader : public Component {
public:
    std::vector<Ref<ModelView>> m_listProcessTarget;
    FIELDS(SeeThroughFader, m_listProcessTarget)

    void ProcessTrasparent(float fadein_time, float fadeout_time, float target_alpha);  // seconds
    // Null for a model that is not faded.
    const TransparentData* Find(const ModelView* model) const;

private:
    struct Target {
        Ref<ModelView> model;
        TransparentData data;
    };
    Routine fade();

    std::list<Target> m_dicTargetData;
    RoutineSlot m_TransparentCoroutine;
};

}  // namespace archery
