#pragma once

// Shows the player what has piled up, one popup after the other, when they arrive at the lobby's home page.
// Each kind of popup has its Get... step, which queues what it has to tell.

#include <queue>

#include "core/MonoSingleton.h"
#include "pages/frame/PanelPopupDisplay.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

class DisplayPopupManager : public MonoSingleton<DisplayPopupManager> {
public:
    enum class CheckPosition { None, Home, InGameResult, InGameResultOut };

    // Starts over. The callback is run after the last popup, at once where there is none: only the home page has any.
    void ExecuteDisplayingPopups(CheckPosition type, std::function<void()> callback = {});
    bool IsShowing() const { return m_DisplayPopupCoroutine.isRunning(); }
    void Clear();  // the popup on screen stays, the callback is forgotten

private:
    struct DisplayData {
        PanelPopupDisplay* panel;
        std::function<bool()> prepare;  // false: there is nothing to show any more
    };

    template <class Panel>
    void add(std::function<bool()> prepare = {}) {
        if (Panel* panel = PrefabManager::panel<Panel>()) m_queuePopups.push({panel, std::move(prepare)});
    }
    void gather();
    void GetEventQuestRewards();
    bool GetPrevRankResultInfo();  // of seasons that are over; false when there is none
    void GetRankUpInfo(bool isOnlyChampionship);
    void GetReview();
    Routine DisplayPopupCoroutine();

    std::queue<DisplayData> m_queuePopups;
    PendingCall<> m_callback;
    RoutineSlot m_DisplayPopupCoroutine;
};

}  // namespace archery
