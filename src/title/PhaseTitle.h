#pragma once

// Leads from the title screen to a logged-in player through a fixed sequence of states. Each state has an action on
// entry and a condition to wait for. Errors show a notice, whose OK button usually restarts the sequence.

#include <optional>
#include <string>

#include "assets/VersionManager.h"
#include "net/game/CResultResourceServer.h"
#include "phases/PhaseBase.h"
#include "title/PanelTitle.h"

namespace archery {

class PhaseTitle : public PhaseBase {
public:
    using State = TitleState;

    Ref<PanelTitle> panelTitle;
    FIELDS(PhaseTitle, panelTitle)

    CommonDefine::Phase Id() const override { return CommonDefine::Phase::Title; }
    State CurrentState() const { return m_state; }
    void update() override;

protected:
    void OnInit() override;
    void OnEnter() override;
    void OnLeave() override;

private:
    void startOver();  // restarts the sequence; the title screen stays open
    void enter(State state);
    void nextState() { enter(static_cast<State>(static_cast<int>(m_state) + 1)); }
    void updateState();
    void waitForGround();
    void leaveTitle();

    void checkResourceServer();
    void handleResourceAnswer();
    void patch();
    void onLocalizationDone();
    void onPatchDone(bool success);
    void showForcedUpdate();
    void showRecommendedUpdate();
    void connect();
    void showUnreadablePlayer();

    // Wraps a callback so that an answer to an earlier pass through the title is ignored.
    template <class F>
    auto cancelOnRestart(F callback) {
        return [owner = Ref<Tracked>(m_callbackOwner.get()), callback](auto&&... arguments) {
            if (owner) callback(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    State m_state = State::None;
    std::unique_ptr<Tracked> m_callbackOwner;  // replaced by startOver(); owner of this pass's callbacks
    bool m_isOpen = false;                     // the title screen is open
    bool m_isForceUpdateApp = false;
    bool m_isRecommendUpdateApp = false;
    bool m_isLocalFileLoadComplete = false;
    bool m_isResouceLoadComplete = false;
    bool m_hasResourceAnswer = false;  // the resource server's answer has yet to be handled
    std::optional<CResultResourceServer> m_ResourceServerResult;
    RoutineSlot m_entry;  // runs EnterGame()
};

}  // namespace archery
