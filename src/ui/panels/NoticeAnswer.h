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
    NoticeAnswer(Tracked* asker, std::function<void()> callback) : m_asker(asker), m_callback(std::move(callback)) {}

    explicit operator bool() const { return static_cast<bool>(m_callback); }
    bool isObsolete() const { return m_callback && !m_asker; }
    void operator()() const {
        if (m_callback && m_asker) m_callback();
    }

private:
    Ref<Tracked> m_asker;
    std::function<void()> m_callback;
};

}  // namespace archery
