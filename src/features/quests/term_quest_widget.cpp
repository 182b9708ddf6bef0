/*
 * Shows a term quest as pages of three stages, with the time left, the final reward and the story
 * of the current stage. Open() passes the quest to SetData(), which collects its stages and notes
 * the current page, and UpdateView() then fills the slots. When the current stage has moved to
 * another page, the slots flip over instead: each shrinks, is filled anew and grows back. The
 * buttons do not change the quest themselves but send requests for its current stage.
 */
#include "features/quests/term_quest_widget.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/quests/quest_action_slot.h"
#include "features/quests/quest_popups.h"
#include "features/quests/term_quest_popups.h"
#include "foundation/text/format.h"
#include "protocol/lookup.h"
#include "protocol/quest.h"
#include "requests/quests/term_quest_requests.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(TermQuestWidget, PopupBaseType1, (), (OnClickStageComplete, OnClickSkip))

static constexpr int StagesPerPage = 3;
// A slot takes this long to shrink and again to grow back, so a full flip lasts 0.4 seconds.
static constexpr float HalfTurnTime = 0.2f;

// The division drops the rest: stages 1 to 3 give page 0, and stage 4 gives (4 - 1) / 3 = 1.
static int PageOf(int stage) { return (stage - 1) / StagesPerPage; } // stages count from 1, pages from 0

void TermQuestWidget::Open(Ref<TermQuestData> quest) {
    UIManager::Instance().ChangeToGUIView<TermQuestWidget>(
        GUIViewOption::NoDim | GUIViewOption::Quest, [quest](auto screen) { screen->SetData(quest); });
}

void TermQuestWidget::SetData(Ref<TermQuestData> termQuestData) {
    data = termQuestData;
    stages.clear();
    // The order in the list does not matter, because SetStageSlot() finds a stage by its Sort
    // number.
    for (auto [id, stage] : Table<Blueprint::TermQuestStage>())
        if (stage->Group == data->TermQuestRef->ID) stages.push_back(stage);
    // Set here so that the first UpdateView() finds no change of page and fills the slots without
    // a flip.
    showingPageIndex = GetCurrentPageIndex();
}

int TermQuestWidget::GetCurrentPageIndex() const { return PageOf(data->TermQuestStageRef()->Sort); }

// The slot objects are named "1" to "3", so places count from 1.
Ptr<SceneObject> TermQuestWidget::SlotAt(int place) const { return actions->Find(std::to_string(place)); }

void TermQuestWidget::UpdateView() {
    reward->SetItem(FinalRewardOf(*data->TermQuestRef));
    timer->StartTimer(data->TermQuest->ExpireAt);
    title->Text = L10N(data->TermQuestRef)->QuestTitle;

    int page = GetCurrentPageIndex();
    // Takes the number of stages as the last Sort number, so Sort must run from 1 without gaps.
    int lastPage = PageOf(int(stages.size()));
    // With seven stages the last page is 2, so on page 1 the bar is half full and the text reads
    // "2 / 3". A quest with a single page shows a full bar, which also avoids dividing by zero.
    progressBar->value = lastPage > 0 ? float(page) / float(lastPage) : 1;
    successCount->text = Format("{0} / {1}", page + 1, lastPage + 1);

    // Stores the new page and compares it with the old one in a single step. This must happen
    // before the loop, since SetStageSlot() works out its stage from showingPageIndex.
    bool turns = std::exchange(showingPageIndex, page) != page;
    for (int place = 1; place <= StagesPerPage; ++place) {
        if (turns)
            FlipSlot(place);
        else
            SetStageSlot(place);
    }
}

// The quest may expire while the screen is open. If a stage's reward is waiting, the quest only expires once the player
// has collected it.
void TermQuestWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    if (!data->IsExpired() || data->IsLocked()) return;
    if (UIManager::Instance().GetUIStateBase()->ShowsScreen(ID))
        TermQuestExtendWidget::OfferMoreTime(data);
    else
        Hide(); // another screen has opened, and the offer would close it
}

// ---- a stage

// A slot has room for two rewards. If there are more, shows the first and the last.
static void ShowStageRewards(Ptr<SceneObject> cells, const Blueprint::TermQuestStage& stage) {
    TItems items;
    items.Add({TItemType::Exp, 0, stage.Exp}).Add(TItem::Coins(stage.Coin)).Add(TItem::Crystals(stage.Crystal));
    items.Add(TItem::Hearts(stage.Heart)).Add(TItemType::Ticket, stage.Ticket);
    // The order of the calls above decides which two remain. If the list holds experience, coins
    // and a ticket, the coins are left out.
    if (items.size() > 2) items = {items.front(), items.back()};
    cells->Get<TItemGrid>()->SetItems(items);
}

// Fills one slot with the stage that belongs there: on page 1, place 2 has the stage whose Sort is
// 1 * 3 + 2 = 5. On the last page there may be no such stage, and the slot is hidden.
void TermQuestWidget::SetStageSlot(int place) {
    auto slot = SlotAt(place);
    auto found =
        std::ranges::find(stages, showingPageIndex * StagesPerPage + place, [](auto& row) { return row->Sort; });
    slot->SetActive(found != stages.end());
    if (found == stages.end()) return;

    // Only the current stage has progress to show, so the others get a success count of 0, even
    // those already done.
    auto stage = *found, current = data->TermQuestStageRef();
    auto& quest = *data->TermQuest;
    slot->GetInChildren<QuestActionSlot>()->UpdateView({
        .action = {Name(stage->Action), stage->Param1, stage->Param2, stage->Param3},
        .desc = L10N(stage)->ActionTitle,
        .successCount = stage == current ? quest.StageValue : 0,
        .number = stage->Sort,
        .runningStep = current->Sort,
        .skipCrystal = data->GetSkipCrystal(stage->ID),
        .isWaitReward = quest.StageState != Orvo::TermQuestStageState::Playing,
    });
    slot->Find("On")->SetActive(stage->Sort <= current->Sort);
    slot->Find("Off")->SetActive(stage->Sort > current->Sort);
    ShowStageRewards(slot->Find("Rewards"), *stage);
    // The story changes together with the current stage's slot, so during a flip the old text
    // stays until that slot is filled anew.
    if (stage == current) ShowStory(stage);
}

void TermQuestWidget::ShowStory(Ref<Blueprint::TermQuestStage> stage) {
    subTitle->text = L10N(stage)->SubTitle;
    // The blackboard evaluates the description first, and the colour tags are put around the
    // finished text.
    story->text = "[5F3214]" + DataManager::Instance().Blackboard->GetStringFromExpr(L10N(stage)->Desc) + "[-]";
    npcView->texture = FaceOfNpc(stage->NpcIconID);
}

// ---- the next page

void TermQuestWidget::FlipSlot(int place) {
    isPlayingTween = true;
    // Only the width shrinks to nothing, which makes the slot look as if it turns edge-on.
    Tween::Scale(
        SlotAt(place), {1, 0, 1}, HalfTurnTime, TweenType::easeInQuad, [SELF, place] { OnFinishEffect(place); });
}

void TermQuestWidget::OnFinishEffect(int place) {
    // Filled while the slot has no width, so the player does not see the content change.
    SetStageSlot(place);
    Tween::Scale(SlotAt(place), {1, 1, 1}, HalfTurnTime, TweenType::easeOutQuad);
    isPlayingTween = false;
}

// ---- the buttons

void TermQuestWidget::OnClickStageComplete() {
    auto& quest = *data->TermQuest;
    if (!IsBusy()) NetworkHelper::SendTermQuestStageRewardCollect(quest.TermQuestRef, quest.TermQuestStageRef);
}

void TermQuestWidget::OnClickSkip() {
    auto& quest = *data->TermQuest;
    // The price is that of the current stage. A player who cannot pay is taken to the shop, and
    // this screen closes first.
    int32_t cost = data->GetSkipCrystal(quest.TermQuestStageRef);
    if (!TItem::Crystals(cost).PlayerHasEnough()) {
        OnClickClose();
        Screens::ShowDiamondShopWidget();
    } else if (!IsBusy())
        NetworkHelper::SendTermQuestStageSkip(quest.TermQuestRef, quest.TermQuestStageRef);
}
