/*
 * Turns an event's quests into rows with a description, points, a gauge and a link. The tab copies
 * the quests into its list callback, which gives one to each row. The row asks taskOf to look up
 * the quest's table by its type and to bring the result into the common form of a Task.
 * SetClearCount then needs only the numbers of that Task and the row's shortcut to decide what is
 * visible.
 */
#include "pages/events/QuestsTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/QuestTables.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/QuestInfos.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectQuestItem);
REGISTER_COMPONENT(UIEventQuestTab);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

// --- a quest ---

namespace {
// A quest as the design tables describe it, with the player's progress.
struct Task {
    std::string description;
    QuestShortcut shortcut;
    int32_t points = 0;           // for each completion; 0: none are shown
    int32_t goal = 0, count = 0;  // progress: `count` of `goal`
    bool isEndless = false;       // can be repeated without limit
    float begun = 0;              // progress of the next completion, 0 to 1
};
}  // namespace

// A quest that can be repeated. With a limit, it shows the number of completions, and its gauge also the progress of
// the next one. Without a limit, it only shows the progress of the next one.
template <class Row>
static Task repeated(const Row& row, const CEventQuestInfo& quest, int32_t goal, std::string description,
                     QuestShortcut shortcut) {
    // A limit of 0 or less means that there is none.
    const bool isEndless = row.EventClearCountLimit <= 0;
    // With a limit of 5, 2 completions and a progress of 3 out of 10, this gives count 2 of goal 5
    // and begun 0.3. Without a limit it gives 3 of 10, and begun stays 0, because the progress is
    // already the count.
    return {std::move(description),
            shortcut,
            row.EventQuestPoint,
            isEndless ? goal : row.EventClearCountLimit,
            isEndless ? quest.ProgressValue : quest.ClearedCnt,
            isEndless,
            isEndless ? 0 : UIUtility::ShareOf(quest.ProgressValue, goal)};
}

// Gives nullopt for an unknown type or a quest without a table row. SetData then stops after the
// total points.
static std::optional<Task> taskOf(const CEventQuestInfo& quest) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    switch (quest.QuestType) {
        case EEventQuestType::Kill:
            if (const auto* row = tables.FindRefKillQuest(quest.QuestID)) {
                const QuestConditions conditions = QuestConditions::Of(*row);
                return repeated(*row, quest, row->KillCountGoal,
                                GetKillDescMake(conditions, row->KillCountGoal, Localize("QuestDesc_KillOrder")),
                                QuestShortcut::Of(conditions));
            }
            return std::nullopt;
        case EEventQuestType::Score:
            if (const auto* row = tables.FindRefScoreQuest(quest.QuestID)) {
                const QuestConditions conditions = QuestConditions::Of(*row);
                // What is counted is KillCountGoal. The score and the star rating only go into the
                // description.
                return repeated(*row, quest, row->KillCountGoal,
                                GetScoreDescMake(conditions, row->ScoreGoal, static_cast<uint8_t>(row->StarRatingGoal),
                                                 row->KillCountGoal, Localize("QuestDesc_ScoreOrder")),
                                QuestShortcut::Of(conditions));
            }
            return std::nullopt;
        case EEventQuestType::General:
            // ConditionValue is both the goal and the number put into the text.
            if (const auto* row = tables.FindRefGeneralQuest(quest.QuestID))
                return repeated(*row, quest, row->ConditionValue, LocalizeFormat(row->QuestDesc, row->ConditionValue),
                                QuestShortcut::Of(static_cast<EGeneralQuestConditionType>(row->Condition)));
            return std::nullopt;
        case EEventQuestType::HighScore:
            if (const auto* row = tables.FindRefHighscoreQuest(quest.QuestID)) {
                const QuestConditions conditions = QuestConditions::Of(*row);
                // A high score has no goal to count towards. Points and goal stay 0, which leaves
                // the points text empty and hides the gauge, and the quest is never marked as
                // complete.
                return Task{GetHighScoreDescMake(conditions, Localize("QuestDesc_HighScoreOrder")),
                            QuestShortcut::Of(conditions)};
            }
            return std::nullopt;
        case EEventQuestType::Stack:
            if (const auto* row = tables.FindRefStackQuest(quest.QuestID)) {
                const QuestConditions conditions = QuestConditions::Of(*row);
                const bool isScore = row->GoalType == static_cast<uint8_t>(EStackQuestGoalType::Score);
                // Does not go through repeated: ProgressValue is measured directly against
                // GoalNumber, and the quest is complete once it gets there.
                return Task{GetStackDescMake(conditions, row->GoalNumber, isScore, Localize("QuestDesc_StackOrder")),
                            QuestShortcut::Of(conditions), row->EventQuestPoint, row->GoalNumber, quest.ProgressValue};
            }
            return std::nullopt;
        default:
            return std::nullopt;
    }
}

void UIObjectQuestItem::awake() {
    // The handler is set once, but reads m_shortcut at the click, so it follows the quest that
    // SetData stored last.
    SafeSetClickEvent(btnLink, [this] { m_shortcut.Execute(); });
}

void UIObjectQuestItem::SetData(const CEventQuestInfo& quest) {
    if (sprPointBG) sprPointBG->color.a = quest.EventQuestPoint > 0 ? 1 : 0.5f;
    SafeText(labelTotalPoints, std::to_string(quest.EventQuestPoint));
    const auto task = taskOf(quest);
    if (!task) return;
    // Must be stored before SetClearCount, which asks the shortcut whether the link can be shown.
    m_shortcut = task->shortcut;
    SafeText(labelDesc, task->description);
    SafeText(labelQuestPoint,
             task->points > 0 ? LocalizeFormat("EventQuest_Gain_Point_Per_Quest", task->points) : std::string());
    SetClearCount(task->goal, task->count, task->isEndless, task->begun);
}

void UIObjectQuestItem::SetClearCount(int32_t max_count, int32_t clear_count, bool isEndless, float begun) {
    // An endless quest is never complete, even when its progress reaches the goal.
    const bool hasGoal = max_count > 0, isComplete = hasGoal && !isEndless && clear_count >= max_count;
    SafeSetActive(scriptGauge, hasGoal);
    const float done = static_cast<float>(clear_count) + begun;
    // The begun part counts as a fraction of one completion: 2 done and 0.3 begun out of 5 fill
    // the gauge to 0.46, while the label keeps to "2 / 5". The test for a goal also prevents a
    // division by 0.
    if (scriptGauge) scriptGauge->setValue(hasGoal ? done / static_cast<float>(max_count) : 0);
    SafeText(labelGauge, hasGoal ? Utility::SafeStringFormat("{0} / {1}", clear_count, max_count) : std::string());
    SafeSetActive(objInfinity, isEndless);
    SafeSetActive(objComplete, isComplete);
    SafeSetActive(btnLink, !isComplete && m_shortcut.IsOpen());
}

// --- the tab ---

void UIEventQuestTab::Show(const std::shared_ptr<EventQuestData>& data) {
    if (!wrapContent) return;
    std::vector<std::shared_ptr<CEventQuestInfo>> quests;
    for (const auto& [slot, quest] : data->dicQuests) quests.push_back(quest);
    // Taken before the vector is moved into the callback, after which its size could no longer be
    // relied on.
    const int count = static_cast<int>(quests.size());
    // The callback owns its copy of the list, so the quests stay alive for rows that are filled
    // after Show has returned. Each Show replaces it.
    wrapContent->onInitializeItem = [quests = std::move(quests)](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIObjectQuestItem>();
        if (row && index < static_cast<int>(quests.size())) row->SetData(*quests[static_cast<size_t>(index)]);
    };
    // Comes after the callback is set, so that rows are filled from the new list.
    wrapContent->ResetContents(count);
}

}  // namespace archery
