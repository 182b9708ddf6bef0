/*
 * Shows one line of quest news at a time and moves on by itself. ShowProgress either swaps the
 * line in a widget that is already expanded or opens the widget with the line. Both ways go
 * through SetLine, which stores the quest and step and starts the reading time. When that time is
 * up, OnUpdateState reads the quest's current state to choose the next line, or hides the widget.
 */
#include "features/quests/quest_news_widget.h"
#include "core/audio/sound_manager.h"
#include "core/jobs/job_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/quests/quest_popups.h"
#include "features/quests/quest_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(QuestNewsWidget, PopupBaseSlideH, (), (OnClickNews))

static bool IsDialogOrMovieRunning() {
    UIState state = UIManager::Instance().GetCurrentState();
    return state == UIState::Dialog || state == UIState::Cinematic;
}

// Returns true while the player is fishing with a float. The game already counts the fish when the line is cast, but
// the player should see the fish before the news about it.
static bool IsFishOnTheLine() { return UIManager::Instance().GetCurrentState() == UIState::FishingFloatThrow; }

void QuestNewsWidget::ShowProgress(Ref<QuestData> quest, int32_t step) {
    // Tries again later with the same arguments, and goes through this check each time, so the
    // news is delayed and not dropped.
    if (IsDialogOrMovieRunning() || IsFishOnTheLine())
        return JobHelper::PushUI(/*viaJob=*/false, Action<>([=] { ShowProgress(quest, step); }));
    auto& widgets = WidgetManager::Instance();
    if (auto news = widgets.Get<QuestNewsWidget>(); news && news->IsExpanded())
        news->ChangeLineAnimated(quest, step);
    else
        widgets.Show<QuestNewsWidget>([=](auto widget) { widget->SetLine(quest, step); });
}

void QuestNewsWidget::SetLine(Ref<QuestData> ofQuest, int32_t ofStep) {
    constexpr double timeToRead = 2.4;
    quest = ofQuest;
    step = ofStep;
    lineEndsAt = Time::now + timeToRead;
    // With currentActionId at 2, step 1 is done and plays the sound, while step 2 is still running
    // and stays silent.
    bool isDone = step == Reward || step < quest->currentActionId;
    if (isDone) SoundManager::Instance().PlayUI(0, "2D-Quest-Step", /*volume=*/1, /*loop=*/false);
}

void QuestNewsWidget::ChangeLineAnimated(Ref<QuestData> toQuest, int32_t toStep) {
    constexpr Vec3 small{0.94f, 0.94f, 1}, plain{1, 1, 1};
    constexpr float growTime = 0.25f;
    SetLine(toQuest, toStep);
    ForceUpdateView();
    for (Ptr<SceneObject> line : {stepLine->object, Ptr<SceneObject>(rewardLine)}) {
        line->scale = small;
        Tween::Scale(line, plain, growTime, TweenType::easeOutBack);
    }
}

void QuestNewsWidget::OnUpdateView() {
    stepLine->SetActive(step != Reward);
    rewardLine->SetActive(step == Reward);
    if (step != Reward) stepLine->UpdateView(QuestActionSlot::Step::Of(*quest, step));
}

// Moves down if a screen is open, because the usual position may be covered, for example by a factory's recipes.
void QuestNewsWidget::OnBeginExpand() {
    constexpr float belowRecipes = -180;
    bool isScreenOpen = UIManager::Instance().GetCurrentState() == UIState::GUIView;
    viewTransform->position.y = isScreenOpen ? belowRecipes : 0;
}

void QuestNewsWidget::OnUpdateState() {
    if (Time::now < lineEndsAt) return;
    // After step 1, with currentActionId at 2, the line changes to step 2. When that has been
    // read, step is no longer below currentActionId, so the widget hides. A quest that can be
    // closed goes to the reward line first, and the widget hides after it.
    if (step != Reward && quest->IsClosable())
        ChangeLineAnimated(quest, Reward);
    else if (step != Reward && quest->IsOpened() && step < quest->currentActionId)
        ChangeLineAnimated(quest, quest->currentActionId);
    else
        Hide();
}

bool QuestNewsWidget::ShouldClose() const {
    auto& widgets = WidgetManager::Instance();
    return IsDialogOrMovieRunning() || widgets.IsActive(QuestInfoWidget::Id) || widgets.IsActive(QuestRewardWidget::Id);
}

void QuestNewsWidget::OnClickNews() {
    auto panel = WidgetManager::Instance().Get<QuestWidget>();
    // Without an expanded panel or a slot for the quest, the tap does nothing.
    auto slot = panel && panel->IsExpanded() ? panel->SlotOf(*quest) : nullptr;
    if (slot) slot->OnClickSlot();
}
