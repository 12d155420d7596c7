#pragma once

// What follows an answer of the player to a notice, and who asks: the notice ends, unanswered, with its asker. So no
// question outlives what it is about, and none can be asked without saying how long it matters:
//     a screen            whileOpen()
//     a hunt              PlayerManager::Instance()->whileHunting()
//     a phase of the game PhaseManager::Instance()->whileInPhase()
//     the whole game      a manager that lives as long

#include <functional>

#include "engine/base/Ref.h"

namespace archery {

using namespace engine;

class NoticeAnswer {
public:
    NoticeAnswer() = default;  // nothing follows: the notice only informs
    NoticeAnswer(Tracked* asker, std::function<void()> follow) : m_asker(asker), m_follow(std::move(follow)) {}

    explicit operator bool() const { return static_cast<bool>(m_follow); }
    bool isObsolete() const { return m_follow && !m_asker; }
    void operator()() const {
        if (m_follow && m_asker) m_follow();
    }

private:
    Ref<Tracked> m_asker;
    std::function<void()> m_follow;
};

}  // namespace archery
