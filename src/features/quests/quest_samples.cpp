/*
 * Registers the samples that open the quest panel, popups and dialogs with made-up quests. The
 * helpers build a quest from a row number and a state and put it into the quest manager. A sample
 * then opens a widget, which either reads the quest from the manager or gets it through a setter.
 * All samples share that one manager and the player's owned counts, so a sample has to set what it
 * needs before it shows its widget.
 */
#include "characters/dialogs/talk/dialog_widget.h"
#include "core/game/server_clock.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_news_widget.h"
#include "features/quests/quest_widget.h"
#include "features/quests/term_quest_popups.h"
#include "features/quests/term_quest_widget.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/dweller.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
constexpr int32_t WiderFields = 20007, SecretRecipe = 20014, LanternFair = 20020, ZodusBet = 21000, HazelsOrder = 22000;
// Picnic is the term quest's own row. PicnicCorn and PicnicBasket are rows of stages, so they
// belong in TermQuestStageRef and not in GetTermQuestData().
constexpr int32_t Picnic = 23000, PicnicCorn = 23002, PicnicBasket = 23004;
constexpr int32_t Pierre = 1053, Hazel = 2004;

// The main quest samples share the values 1, 2 and 0 and differ only in row, state and action.
Ref<QuestData> SampleMainQuest(int32_t ref, Orvo::MainQuestState state, int32_t action) {
    return QuestManager::Instance().FillMainQuestData(ref, state, action, /*value1=*/1, /*value2=*/2, /*value3=*/0);
}

Ref<QuestData> SampleEventQuest(Orvo::EventQuestState state = Orvo::EventQuestState::Opened) {
    auto order = New<Orvo::NpcOrder>();
    order->ItemRef = SampleThings::Egg;
    order->Count = 4;
    // Emptied first, so that an event quest from an earlier sample does not stay in the list
    // beside this one.
    QuestManager::Instance().EventQuestDataList.clear();
    return QuestManager::Instance().FillEventQuestData(HazelsOrder, state, order, 1, 0, 0);
}

// The time left is counted from the server's clock: Minutes(300) ends the quest five hours from
// now, and Minutes(-10) makes one that ended ten minutes ago.
Ref<TermQuestData> SampleTermQuest(int32_t stageRef, Orvo::TermQuestStageState state, TimeSpan left) {
    auto quest = TermQuestData::GetTermQuestData(Picnic, Orvo::TermQuestState::Accepted, ServerClock->Now() + left);
    quest->TermQuest->TermQuestStageRef = stageRef;
    quest->TermQuest->StageState = state;
    quest->TermQuest->StageValue = 2;
    // The caller gets the same object that the manager now holds, so a later change to it, such as
    // another QuestState, also reaches widgets that read the manager.
    return QuestManager::Instance().TermQuestData = quest;
}

void ShowSampleQuestInfo(Ref<QuestData> quest) {
    SampleThings::SetOwnedCount(TItem::Crystals(20));
    UIManager::Instance().ChangeToGUIView<QuestInfoWidget>(
        GUIViewOption::NoDim, [=](auto screen) { screen->data = quest; });
}

// Shows an NPC speaking about a quest and turns to the last page.
template<class Page, class Quest>
void ShowSampleTalk(int32_t npcRef, void (Page::*speakOf)(Ref<Quest>), Ref<Quest> quest) {
    constexpr float timeToRead = 0.2f;
    auto window = WidgetManager::Instance().Show<DialogWidget>();
    window->speakerRefID = npcRef;
    auto page = window->template Get<Page>();
    (*page.*speakOf)(quest);
    // Only a page with a custom view is turned, once, 0.2 seconds after the dialog was shown.
    // Other pages stay as they opened.
    if (page->HasCustomView()) window->After(timeToRead, [window] { window->OnClickNext(); });
}
}

SAMPLE("Quest Widget") {
    // The four quests are only stored in the manager, and their return values are not needed,
    // because the panel looks them up there when it lays out its slots.
    SampleMainQuest(WiderFields, Orvo::MainQuestState::WaitForClose, /*action=*/4);
    QuestManager::Instance().FillSideQuestData(ZodusBet, Orvo::SideQuestState::Add, /*action=*/1, /*value1=*/0);
    SampleTermQuest(PicnicCorn, Orvo::TermQuestStageState::Playing, Minutes(300));
    SampleEventQuest();
    WidgetManager::Instance().Show<QuestWidget>();
}

SAMPLE("Quest News Widget") {
    QuestNewsWidget::ShowProgress(SampleMainQuest(WiderFields, Orvo::MainQuestState::Opened, /*action=*/3), /*step=*/2);
}

SAMPLE("Quest Info Widget") { ShowSampleQuestInfo(SampleMainQuest(WiderFields, Orvo::MainQuestState::Opened, 2)); }
SAMPLE("Quest Info Widget: event") { ShowSampleQuestInfo(SampleEventQuest()); }
SAMPLE("Quest Info Widget: finished") {
    Jobs::SetFactorySkinData(nullptr); // adds the default skins, which the sugar mill's image needs
    ShowSampleQuestInfo(SampleMainQuest(SecretRecipe, Orvo::MainQuestState::WaitForClose, /*action=*/4));
}

SAMPLE("Quest Reward Widget") {
    auto quest = SampleMainQuest(LanternFair, Orvo::MainQuestState::WaitForClose, /*action=*/3);
    UIManager::Instance().ChangeToGUIView<QuestRewardWidget>(
        GUIViewOption::Default, [=](auto screen) { screen->rewards = QuestRewards::Of(*quest); });
}

SAMPLE("Dialog Widget: an offer") {
    ShowSampleTalk<QuestDialog>(Hazel, &QuestDialog::SetQuestData, SampleEventQuest(Orvo::EventQuestState::Add));
}

SAMPLE("Dialog Widget: goods to hand over") {
    // Four eggs are just what the sample order asks for, so here the player owns enough to hand
    // over. The offer sample above sets no owned count.
    SampleThings::SetOwnedCount({TItemType::Stuff, SampleThings::Egg, 4});
    ShowSampleTalk<QuestDialog>(Hazel, &QuestDialog::SetQuestData, SampleEventQuest());
}

SAMPLE("Dialog Widget: an offer against the clock") {
    auto quest = SampleTermQuest(PicnicCorn, Orvo::TermQuestStageState::Playing, Minutes(300));
    // SampleTermQuest() makes a quest that is already accepted, so the state is put back to Add to
    // turn it into an offer.
    quest->TermQuest->QuestState = Orvo::TermQuestState::Add;
    ShowSampleTalk<TermQuestDialog>(Pierre, &TermQuestDialog::SetTermQuest, quest);
}

SAMPLE("TermQuest Widget") {
    TermQuestWidget::Open(SampleTermQuest(PicnicCorn, Orvo::TermQuestStageState::Playing, Minutes(300)));
}

SAMPLE("TermQuest Widget: a reward waits") {
    TermQuestWidget::Open(SampleTermQuest(PicnicBasket, Orvo::TermQuestStageState::WaitForReward, Minutes(50)));
}

SAMPLE("TermQuest Extend Widget") {
    SampleThings::SetOwnedCount(TItem::Crystals(20));
    // The popup is meant for a quest that has expired but can still be extended. Ten minutes after
    // the expiry this holds as long as the row's ExtendEndTime is more than ten minutes.
    auto quest = SampleTermQuest(PicnicCorn, Orvo::TermQuestStageState::Playing, Minutes(-10));
    UIManager::Instance().ChangeToGUIView<TermQuestExtendWidget>(
        GUIViewOption::Default, [=](auto screen) { screen->SetTermQuest(quest); });
}

SAMPLE("TermQuest Reward Widget") {
    // The result is dropped and no setter is passed, because TermQuestRewardWidget takes the quest
    // from the manager.
    SampleTermQuest(PicnicBasket, Orvo::TermQuestStageState::RewardCollected, Minutes(50));
    UIManager::Instance().ChangeToGUIView<TermQuestRewardWidget>(GUIViewOption::Default);
}
