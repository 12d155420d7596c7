#pragma once

// The rows of a short list: copies of a template, made when they are needed for the first time.
//
//     m_slots.HideAll();
//     for (const auto& mission : missions)
//         if (auto* slot = m_slots.Next(m_baseSlot, m_Grid)) slot->SetData(*mission);
//     m_Grid->Reposition();

#include "core/GameObjectUtility.h"
#include "ui/controls/UIUtility.h"

namespace archery {

template <class Slot>
class SlotPool {
public:
    void HideAll() {
        std::erase(m_slots, nullptr);
        for (const auto& slot : m_slots) slot->SetActive(false);
        m_shown = 0;
    }

    // Shows the next row and returns it, to be filled. Null when the template has no such component.
    Slot* Next(const GameObjectUtility::Target& original, const GameObjectUtility::Target& list) {
        if (!original.object() || !list.object()) return nullptr;
        if (m_shown == m_slots.size()) {
            Slot* made = UIUtility::CreateObject<Slot>(original.object(), list.object());
            if (!made) return nullptr;
            m_slots.push_back(made);
        }
        Slot* slot = m_slots[m_shown++].get();
        slot->SetActive(true);
        return slot;
    }

    std::span<const Ref<Slot>> Shown() const { return {m_slots.data(), m_shown}; }

private:
    std::vector<Ref<Slot>> m_slots;
    size_t m_shown = 0;
};

}  // namespace archery
