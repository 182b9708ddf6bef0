/*
 * Registers samples that open the dwellers' screens with made-up data. Each sample first fills the
 * shared town and avatar data through the helpers, then opens its screen, because the screens read
 * that data when they are filled. The helpers append to the town's lists, so settling the same
 * dweller twice would list them twice. Samples whose title says that somebody lives elsewhere use
 * a dweller who was never settled.
 */
#include "core/game/server_clock.h"
#include "features/dwellers/call_dweller_locator_widget.h"
#include "features/dwellers/dweller_detail_widget.h"
#include "features/dwellers/dweller_mission_widget.h"
#include "features/dwellers/dweller_supply_widget.h"
#include "features/dwellers/dweller_ticket_change_widget.h"
#include "features/dwellers/dweller_widget.h"
#include "features/dwellers/orders/dweller_order_reward_widget.h"
#include "features/dwellers/orders/dweller_order_supply_widget.h"
#include "features/dwellers/orders/dweller_order_widget.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/dweller_data.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
// The values double as group IDs, so they start at 1 and their order matters: Nora is 3.
enum SampleDweller { El = 1, Bruno, Nora, Otto };
constexpr int GradeA = 1, FirstNpc = 5000, NpcsOfOne = 10, Honey = 20401, Yarn = 20402;

// Every dweller has a block of ten row numbers, one for each grade. El starts at 5000 and has 5001
// for grade A; Bruno starts at 5010, Otto at 5030.
int RowOfSample(SampleDweller who, int grade = 0) { return FirstNpc + (int(who) - 1) * NpcsOfOne + grade; }

TownData& SampleTown() { return *DataManager::Instance().Town; }

// Without a state, the dweller gets the zero value of the enum, which the samples use for somebody
// at rest.
void SettleSampleDweller(SampleDweller who, int grade, Orvo::DwellerActionState state = {}) {
    auto dweller = New<Orvo::Dweller>();
    dweller->DwellerGroupRef = int(who);
    dweller->DwellerRef = RowOfSample(who, grade);
    dweller->ActionState = state;
    SampleTown().Dwellers.push_back(New<DwellerData>(dweller));
}

// Gives the same count of four consecutive tickets, 2000 to 2003. A later call replaces the count,
// so a sample can lower it after the common setup.
void OwnSampleTickets(int count) {
    constexpr int ElTicket = 2000;
    for (int ticket = 0; ticket < 4; ++ticket)
        SampleThings::SetOwnedCount({TItemType::Ticket, ElTicket + ticket, count});
}

// Adds two dwellers to the town: El is working, and Bruno is resting.
void SettleSampleDwellers() {
    DataManager::Instance().MyAvatar->Level = 20;
    SettleSampleDweller(El, GradeA, Orvo::DwellerActionState::Running);
    SettleSampleDweller(Bruno, 0);
    // El takes one of the two workplaces, which leaves one free for dragging Bruno there.
    SampleTown().DwellerActionCapacity = 2;
    DataManager::Instance().MyHouse->SetInteriorPoint(120);
    OwnSampleTickets(12);
}

void GiveSampleMission(int ref, int dwellerRef, int filledBoxes, Orvo::MissionState state = {}) {
    auto row = Row<Blueprint::DwellerMission>(ref);
    auto mission = New<Orvo::DwellerMission>();
    // The row number also serves as the mission's number, so a row should be given only once.
    mission->MissionNo = mission->MissionRef = ref;
    mission->DwellerRef = dwellerRef;
    mission->State = state;
    mission->MissionBoxList = New<List<Ref<Orvo::DwellerMissionBox>>>();
    for (auto& need : {row->Box1, row->Box2, row->Box3, row->Box4}) {
        // A row can have fewer than four boxes. Numbers are given only to boxes that exist, so
        // they run from 1 without gaps.
        if (!need) continue;
        auto box = New<Orvo::DwellerMissionBox>();
        box->MissionNo = ref;
        box->BoxNo = int16_t(mission->MissionBoxList.size() + 1);
        box->ItemRef = need->ItemRef;
        // With filledBoxes at 2, boxes 1 and 2 are closed with nothing remaining, while 3 and 4
        // stay open and need their full count.
        const bool isFull = int(box->BoxNo) <= filledBoxes;
        box->RemainCount = isFull ? int16_t(0) : need->Count;
        box->BoxState = isFull ? Orvo::MissionBoxState::Closed : Orvo::MissionBoxState::Opened;
        // Owning three of the goods makes an open box show that the player has some to put in.
        SampleThings::SetOwnedCount({TItemType::Stuff, box->ItemRef, 3});
        mission->MissionBoxList.push_back(box);
    }
    SampleTown().DwellerMissions.push_back(mission);
}

void GiveSampleMissions() {
    // One mission for each stage: El's first is collected, her second is full but not collected,
    // and Bruno's has two full boxes. As a row has at most four boxes, 4 fills all of them.
    GiveSampleMission(1, RowOfSample(El), 4, Orvo::MissionState::Closed);
    GiveSampleMission(2, RowOfSample(El, GradeA), 4);
    GiveSampleMission(4, RowOfSample(Bruno), 2);
}

void SendSampleDweller(SampleDweller who, TimeSpan wait) {
    auto errand = New<Orvo::DwellerOrder>();
    errand->DwellerGroupRef = int(who);
    // A negative wait puts the time in the past, so the dweller is already back.
    errand->RewardAt = ServerClock->Now() + wait;
    errand->RewardList = {111, 112, 113};
    SampleTown().DwellerOrders.push_back(errand);
}

void OpenSampleHub(DwellerWidget::Tab tab) {
    UIManager::Instance().ChangeToGUIView<DwellerWidget>(
        GUIViewOption::Default, [=](auto hub) { hub->tabs->Select(tab); });
}
}

SAMPLE("Dweller Widget") {
    SettleSampleDwellers();
    OpenSampleHub(DwellerWidget::DwellerTab);
}

SAMPLE("Dweller Widget: missions") {
    SettleSampleDwellers();
    GiveSampleMissions();
    OpenSampleHub(DwellerWidget::MissionTab);
}

SAMPLE("Dweller Widget: work") {
    SettleSampleDwellers();
    OpenSampleHub(DwellerWidget::ActionTab);
}

SAMPLE("Dweller Detail Widget") {
    SettleSampleDwellers();
    DwellerDetailWidget::Open(Bruno);
}

SAMPLE("Dweller Detail Widget: lives elsewhere") {
    SettleSampleDwellers();
    // Replaces the 12 tickets from the common setup. Nora is not in the town, so the card is about
    // inviting her.
    OwnSampleTickets(4);
    DwellerDetailWidget::Open(Nora);
}

SAMPLE("Dweller Ticket Change Widget") {
    SettleSampleDwellers();
    DwellerTicketChangeWidget::Open(El);
}

SAMPLE("Dweller Ticket Change Widget: somebody is chosen") {
    SettleSampleDwellers();
    WidgetManager::Instance().Show<DwellerTicketChangeWidget>([](auto screen) {
        screen->sourceGroup = El;
        // Waits half a second after the screen is shown before acting on it. The target must be
        // chosen before the plus is clicked, since the click does nothing without a target and
        // choosing one resets the count.
        screen->After(0.5f, [screen] {
            screen->ChangeTargetDweller(Nora);
            screen->OnClickPlus();
        });
    });
}

SAMPLE("Dweller Mission Widget") {
    SettleSampleDwellers();
    GiveSampleMissions();
    DwellerMissionWidget::Open(Row<Blueprint::Dweller>(RowOfSample(Bruno)));
}

SAMPLE("Dweller Mission Widget: the clothes wait") {
    SettleSampleDwellers();
    GiveSampleMissions();
    // Mission 2 belongs to this grade. Its boxes are full but it isn't closed, so the reward can
    // still be collected.
    DwellerMissionWidget::Open(Row<Blueprint::Dweller>(RowOfSample(El, GradeA)));
}

SAMPLE("Dweller Supply Widget") {
    SettleSampleDwellers();
    GiveSampleMissions();
    // Mission 4 was given with two full boxes, so box 3 is the first that still takes goods.
    DwellerSupplyWidget::Open(/*missionNo=*/4, /*boxNo=*/3);
}

SAMPLE("Dweller Supply Widget: full") {
    SettleSampleDwellers();
    GiveSampleMissions();
    // Box 1 of the same mission is full, so the screen shows the completion mark in place of the
    // buttons.
    DwellerSupplyWidget::Open(/*missionNo=*/4, /*boxNo=*/1);
}

SAMPLE("Dweller Order Widget") {
    SettleSampleDwellers();
    // Nora joins the town here so that there are two errands to show: Bruno is away for 25
    // minutes, and Nora has been due for one.
    SettleSampleDweller(Nora, 0);
    SendSampleDweller(Bruno, Minutes(25));
    SendSampleDweller(Nora, Minutes(-1));
    UIManager::Instance().ChangeToGUIView<DwellerOrderWidget>(GUIViewOption::Default);
}

SAMPLE("Dweller Order Supply Widget") {
    SettleSampleDwellers();
    SampleThings::SetOwnedCount({TItemType::Stuff, Honey, 3});
    SampleThings::SetOwnedCount({TItemType::Stuff, Yarn, 1});
    DwellerOrderSupplyWidget::Open(El);
}

SAMPLE("Dweller Order Supply Widget: is back") {
    SettleSampleDwellers();
    SendSampleDweller(El, Minutes(-1));
    DwellerOrderSupplyWidget::Open(El);
}

SAMPLE("Dweller Order Supply Widget: lives elsewhere") {
    SettleSampleDwellers();
    DwellerOrderSupplyWidget::Open(Otto);
}

SAMPLE("Dweller Order Reward Widget") { WidgetManager::Instance().Show<DwellerOrderRewardWidget>(); }

SAMPLE("CallDweller Locator Widget") {
    WidgetManager::Instance().Show<CallDwellerLocatorWidget>()->PointAt(nullptr, /*seconds=*/5);
}
