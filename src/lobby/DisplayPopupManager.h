#pragma once

// Queues the popups that are due when the player arrives at the lobby's home page (event rewards, season results,
// rank-ups, a review request) and shows them one after the other. Each Get... function queues one kind of popup.

#include <queue>

#include "core/MonoSingleton.h"
#include "pages/frame/PanelPopupDisplay.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

class DisplayPopupManager : public MonoSingleton<DisplayPopupManager> {
public:
    enum class CheckPosition { None, Home, InGameResult, InGameResultOut };

    // Empties the queue and fills it anew; only CheckPosition::Home has popups. The callback runs after the last popup,
    // or at once if there is none.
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
    bool GetPrevRankResultInfo();  // results of past seasons; false: there are none
    void GetRankUpInfo(bool isOnlyChampionship);
    void GetReview();
    Routine DisplayPopupCoroutine();

    std::queue<DisplayData> m_queuePopups;
    PendingCall<> m_callback;
    RoutineSlot m_DisplayPopupCoroutine;
};

}  // namespace archery
