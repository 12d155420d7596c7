#pragma once

// The callback for the player's answer to a notice, and the object that asks. When that object is destroyed, the notice
// closes unanswered, so that no question stays open longer than it matters. The object to name for a question about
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
    NoticeAnswer() = default;  // no callback: the notice only informs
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
