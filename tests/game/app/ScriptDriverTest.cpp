// Scripts that play the game. The tests in tests/road show that such scripts can play all of it.

#include <gtest/gtest.h>

#include "app/GameApp.h"
#include "app/ScriptDriver.h"

using namespace archery;

namespace {

class ScriptDriverTest : public testing::Test {
protected:
    void play(ScriptDriver& script, double seconds) {
        for (double time = 0; time < seconds && !script.isDone(); time += 0.05) {
            script.step();
            app.frame(0.05);
        }
    }

    GameApp app{{.settings = {},
                 .content = SOURCE_DIR "/content",
                 .display = GameApp::Display::None,
                 .firstScene = "Showroom"}};
};

}  // namespace

TEST_F(ScriptDriverTest, AFailureNamesItsLine) {
    const struct {
        const char *text, *failure;
    } scripts[] = {
        {"# a dialog\n\nwait panel PanelShowroom\ntap PanelShowroom/m_btnNotice\nwait panel PanelPopupCommon\n"
         "back until PanelShowroom/m_btnNotice",
         ""},
        {"\nhop", "line 2: hop: unknown command"},
        {"try hop\ndrag 1 2 3", "line 2: drag 1 2 3: something is missing at the end"},
        {"try tap PanelX/m_btnOk\nexpect panel PanelX", "line 2: expect panel PanelX: it is not open"},
        {"tap PanelShowroom/None", "line 1: tap PanelShowroom/None: there is no such object"},
        {"tap 1 2 until PanelX", "line 1: tap 1 2 until PanelX: the panel is not open"},
        {"hunt any Heart 5", "line 1: hunt any Heart 5: the bow cannot be drawn"},
    };
    for (const auto& [text, failure] : scripts) {
        ScriptDriver script(app, text, ".");
        play(script, 400);
        EXPECT_TRUE(script.isDone()) << text;
        EXPECT_EQ(script.failure(), failure);
    }
}

TEST_F(ScriptDriverTest, OnlyTheLastLineMayWaitForTheGamesEnd) {
    ScriptDriver waiting(app, "wait quit", "."), busy(app, "wait 60", "."), unfinished(app, "wait quit\nback", "."),
        leaving(app, "quit\nwait quit", ".");
    for (ScriptDriver* script : {&waiting, &busy, &unfinished}) play(*script, 1);
    play(leaving, 0.05);
    for (ScriptDriver* script : {&waiting, &busy, &unfinished, &leaving}) script->gameEnded();
    EXPECT_EQ(waiting.failure(), "");
    EXPECT_EQ(leaving.failure(), "");
    EXPECT_EQ(busy.failure(), "line 1: wait 60: the game has ended");
    EXPECT_EQ(unfinished.failure(), "line 2: back: the game has ended");
}
