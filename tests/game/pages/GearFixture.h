#pragma once

// A player's gear on its real pages. The tests decide what the server answers.

#include "game/player/account/AccountFixture.h"
#include "game/ui/InterfaceFixture.h"
#include "title/QORNetworkManager.h"
#include "ui/panels/PanelPopupCommon.h"

namespace archery {

class GearTest : public InterfaceTest {
protected:
    GearTest() {
        startFresh();
        for (const char* terms : {"lobby", "equipment"})
            Localization::Instance().import(
                terms, *readFile(fs::path(SOURCE_DIR) / "content/terms" / (std::string(terms) + ".csv")));
        QORNetworkManager::Instance();
        account().SetCurrStageID(1);
    }

    static AccountManager& account() { return AccountManager::Instance(); }
    static CNetworkManager& server() { return CNetworkManager::Instance(); }
    template <class Ack>
    static void answer(MessageEvent<Ack>& event, const Ack& ack) {
        event(std::make_shared<Ack>(ack));
    }

    static bool isOn(const Ref<SceneObject>& object) { return object->activeInHierarchy(); }
    template <class Widget>
    static bool isOn(const Ref<Widget>& widget) {
        return widget->object().activeInHierarchy();
    }
    // Whether a request is waiting for its answer: until then it blocks the screen.
    static bool isRequestPending() { return UIPopupPanelManager::IsActiveInputDefence(); }
    void confirmNotice() {
        run(1);
        auto* notice = PrefabManager::panel<PanelPopupCommon>();
        ASSERT_TRUE(notice->activeSelf());
        tap(notice->m_CenterOkBtn.get());
        run(1);
    }
};

}  // namespace archery
