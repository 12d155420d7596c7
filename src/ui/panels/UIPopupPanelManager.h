#pragma once

// Decides which panels are on screen and which one has the focus.
//   Popups are modal and stacked by level and depth; the topmost one gets the back key.
//   Pages fill the screen; the latest one that is still open gets the focus when no popup is open.
// Also owns the input blocker, which is shown while the game waits for the server. Open screens only through this
// class, never by activating them.

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "ui/panels/PanelPopupCommon.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class UserTouchDefence;

class UIPopupPanelManager : public Component {
public:
    using SubPanels = std::vector<UIPopupPanel*>;
    using Callback = std::function<void()>;

    std::shared_ptr<AudioClip> m_PopupOpenSound;
    std::shared_ptr<AudioClip> m_ButtonTapSound;  // of every button and tab
    FIELDS(UIPopupPanelManager, m_PopupOpenSound, m_ButtonTapSound)

    static UIPopupPanelManager* Instance();
    static UIPopupPanelManager* Existing() { return s_instance.get(); }

    void Init();  // once; later calls do nothing

    // --- opening and closing ---
    static void Play(UIPopupPanel* page, UIPopupLevel level = UIPopupLevel::Bottom);
    static void Play(UIPopupPanel* page, SubPanels subPanels);
    static void PlayPopup(UIPopupPanel* popup, bool isSound = false, UIPopupLevel level = UIPopupLevel::Bottom);
    void PlayPopup(UIPopupPanel* panel, SubPanels subPanels, bool isPopup, bool isSound, UIPopupLevel level);
    void ClosePopup(bool isAll);  // isAll: even those that have to be answered
    void CloseAll();
    void CloseForPhase();                         // all panels except those that have to be answered
    void SetUnVisiblePopup(UIPopupPanel* panel);  // called by every panel that is deactivated
    // Call it when something dark disappears. A screen that opens at the same moment then does not fade in, as the
    // bright page below would flash up between them. Popups that close do it themselves.
    void StayDark();

    bool IsOpenPanelPopup() const { return static_cast<bool>(m_currentPopup); }
    UIPopupPanel* CurrentPopup() const { return m_currentPopup.get(); }
    void OnIngamePausePopup() {}

    // Lets the lobby's pages play their outro before a hunt, and returns its length in seconds. Set by the lobby.
    inline static std::function<float()> StartMainOutro = [] { return 0.0f; };

    // --- input blocker; not shown while a notice waits for an answer, closed after a time limit at the latest ---
    void OpenTouchDefence(float fAutoDelayTime = 0);
    void SetInputDefenceLoadingIcon(float AutoVisibleIcon, float fAutoDelayTime = 0);
    void SetInputDefenceBlackBack(float fAutoDelayTime = 0);
    void CloseTouchDefence();
    void SetInvokeTouchDefenceDelegate(Callback beforeAutomaticClose);
    static bool IsActiveInputDefence();

    // --- notices ---
    void SetNoticePopup(NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback = {},
                        NoticeAnswer cancelCallback = {}, UIPopupLevel level = UIPopupLevel::Top);
    void SetNoticePopup(const std::string& msg, NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback,
                        NoticeAnswer cancelCallback, UIPopupLevel level);
    void SetNoticePopup(const std::string& msg, const std::string& title, NoticeType type, NoticeButtonType btnType,
                        NoticeAnswer okCallback, NoticeAnswer cancelCallback, const std::string& button,
                        UIPopupLevel level);
    // A code from the game server or the resource server; its text is the term "Error_<code>".
    void SetNoticeError(int errorcode, NoticeButtonType btnType = NoticeButtonType::Ok, NoticeAnswer okCallback = {},
                        NoticeAnswer cancelCallback = {}, UIPopupLevel level = UIPopupLevel::Top);
    void SetNoticeResourceError(int errorcode, NoticeButtonType btnType, NoticeAnswer okCallback,
                                NoticeAnswer cancelCallback, UIPopupLevel level);
    void SetAlarm(const std::string& msg, bool is_reset);
    void PlayPopupExit();
    bool AskToQuit();  // false when the question is open already, or there is no way to ask it

    // --- engine ---
    void awake() override;
    void onEnable() override;
    void update() override;      // routes the back key
    void lateUpdate() override;  // hands the focus on, and keeps the screen dark between two popups

private:
    struct UIPopupPanelSet {
        Ref<UIPopupPanel> mainPanel;
        std::vector<Ref<UIPopupPanel>> subPanels;
        bool isBack = false;
        bool isPopup = false;
    };
    using Popups = std::vector<UIPopupPanelSet>;
    using LevelCounts = std::map<UIPopupLevel, int>;

    void MakePopupParents();
    void addPopup(const UIPopupPanelSet& set, UIPopupLevel level);
    void addPage(UIPopupPanel* page, UIPopupLevel level);
    void show(UIPopupPanel* panel, bool isBack);
    void SetPopupPanelParent(UIPopupPanel* panel);
    static void count(LevelCounts& counts, UIPopupLevel level, bool isAdd);
    void removePopup(Popups::iterator entry);
    void noteDark(const UIPopupPanelSet& set);
    void keepDark();
    static void closeNow(const UIPopupPanelSet& set);
    UIPopupPanel* firstPopup() const;
    bool isAnswerAwaited() const;
    void focusNextPopup();
    void focusLastPage();
    void BackButton();
    PanelPopupCommon* openNotice(UIPopupLevel level);
    void showErrorCode(int errorcode, NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback,
                       NoticeAnswer cancelCallback, UIPopupLevel level);

    inline static Ref<UIPopupPanelManager> s_instance;

    Callback m_pInvokeCloseTouchDefenceDelegate;
    bool m_isAwake = false;
    LevelCounts m_dicOpenPopupIndex;
    LevelCounts m_dicOpenPanelIndex;
    float m_darkTime = -1;  // real time when something dark disappeared last
    Ref<UIPopupPanel> m_currentPopup;
    Popups m_listPopup;                                // highest depth first
    std::vector<Ref<UIPopupPanel>> m_listPanel;        // pages, latest last
    std::vector<Ref<UIPopupPanel>> m_listLevelPopups;  // all panels opened since CloseAll()
    Ref<SceneObject> m_Parent;
    Ref<UserTouchDefence> m_UserTouchDefence;
};

}  // namespace archery
