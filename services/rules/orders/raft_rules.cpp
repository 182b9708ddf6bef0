// The dock, and the raft that comes there once the dock has been repaired. Each raft first waits for a while. Then the
// player can fill it for `RaftPlayingTimeMinute`, after which the next raft comes.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/constant.h"
#include "protocol/craft.h"
#include "protocol/goal_event.h"
#include "protocol/guild_race.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "protocol/ranking.h"
#include "services/rules/events/event_records.h"
#include "services/rules/orders/box_goods.h"
#include "services/rules/people/rankings.h"
#include "services/rules/town/invitations.h"

namespace Rules {
constexpr int Lines = 3, NumbersPerLine = 10; // the boxes of line 2 are 21, 22 ...

// ---- rafts

static Ref<Blueprint::RaftOrder> TermsOf(const Raft& raft) {
    auto row = Row<Blueprint::RaftOrder>(raft.RaftOrderRef);
    return row ? row : TermsForLevel<Blueprint::RaftOrder>(); // null: an update has removed the row
}

// Returns the terms for the next raft. If there are several rows for the player's level, they take turns. Once nobody
// needs invitations anymore, rows that bring them are skipped, unless there are no others.
static Ref<Blueprint::RaftOrder> NextTerms(int lastRef) {
    const int level = TermsForLevel<Blueprint::RaftOrder>()->Lv;
    Ref<Blueprint::RaftOrder> first, next;
    for (auto [id, row] : Table<Blueprint::RaftOrder>()) {
        if (row->Lv != level || IsUselessInvitation(row->Line3RewardTicket->ItemRef)) continue;
        if (!first) first = row;
        if (!next && id > lastRef) next = row;
    }
    if (!first) return TermsForLevel<Blueprint::RaftOrder>();
    return next ? next : first;
}

// Adds the boxes column by column, so that no line is left without one.
static void AddBoxes(Raft& raft) {
    const int boxes = TermsForLevel<Blueprint::RaftOrderLevel>()->Box;
    for (int i = 0; i < boxes; ++i)
        Add(raft.BoxList, Make<RaftBox>((i % Lines + 1) * NumbersPerLine + i / Lines + 1, RaftBoxState::Opened));
}

static Ref<Raft> NextRaft(Ref<Raft> last) { // `last` may be null
    auto terms = NextTerms(last ? last->RaftOrderRef : 0);
    const DateTime lastLeft = last ? std::min(Now(), last->WillCloseAt) : Now(); // perhaps while the player was away
    auto raft =
        Make<Raft>(RaftState::Waiting, lastLeft + Minutes(Constant(Blueprint::ConstantType::RaftWaitingTimeMinute)));
    raft->RaftPoint = last ? last->RaftPoint : 0;
    raft->RaftOrderRef = terms->ID;
    WantedGoods inEachBox{&Blueprint::Stuff::RaftOrder, /*maxKinds=*/1, terms->ValueMin, terms->ValueMax,
        terms->InvenCheckPml, terms->FactoryCheckPml,
        /*maxOfAKind=*/12 / Lines}; // divided by Lines, because all lines need the same goods
    std::set<int> goodsOfLast;
    if (last)
        for (auto& column : last->ColumnList) goodsOfLast.insert(column->ItemRef);
    int column = 0;
    for (auto& goods : GoodsForBoxes(terms->MaxItemQty, inEachBox, goodsOfLast))
        Add(raft->ColumnList, Make<RaftColumn>(++column, goods->ItemRef, goods->Count));
    AddBoxes(*raft);
    return raft;
}

static void Open(Raft& raft) {
    raft.RaftState = RaftState::Playing;
    raft.WillOpenAt = JustNow();
    raft.WillCloseAt = Now() + Minutes(Constant(Blueprint::ConstantType::RaftPlayingTimeMinute));
}

// ---- the dock

static Ref<SlotBuilding> MyDock(int no) {
    return Need(
        Find(MyTown().SlotBuildingList, &SlotBuilding::SlotBuildingNo, no), SlotBuildingResult::BadSlotBuildingNo);
}

RULE(SlotBuildingUpgrade) {
    auto dock = MyDock(req.SlotBuildingNo);
    Need(dock->State == SlotBuildingState::Normal, SlotBuildingResult::BadSlotBuildingState);
    auto present = Row<Blueprint::SlotBuilding>(dock->SlotBuildingRef);
    auto next = Need(FindRow<Blueprint::SlotBuilding>(
                         [&](auto& row) { return row.GroupID == present->GroupID && row.Grade == present->Grade + 1; }),
        SlotBuildingResult::BadSlotBuildingGrade);
    NeedLevel(next->LevLimit);
    Pay(Coin, next->Price);
    dock->SlotBuildingRef = next->ID;
    BeginToBuild(*dock, next->BuildTime);
    TellTown(From<SlotBuildingChangeState>(dock));
}

static void OpenDock(Ref<SlotBuilding> dock) { // The first raft can be filled immediately.
    TellTown(From<SlotBuildingChangeState>(dock));
    auto raft = MyTown().Raft = NextRaft(nullptr);
    Open(*raft);
    TellTown(Make<RaftChangeAdd>(raft));
}

RULE(SlotBuildingComplete) {
    auto dock = MyDock(req.SlotBuildingNo);
    Complete(*dock);
    OpenDock(dock);
}

RULE(SlotBuildingCompleteNow) {
    auto dock = MyDock(req.SlotBuildingNo);
    CompleteNow(*dock, req.CostCrystalSum);
    OpenDock(dock);
}

// ---- the player's raft

static Ref<Raft> MyRaft(RaftState state) {
    auto raft = Need(MyTown().Raft, RaftResult::BadRaftId);
    Need(raft->RaftState == state, RaftResult::BadRaftState);
    return raft;
}

RULE(RaftOpen) {
    auto raft = MyRaft(RaftState::Waiting);
    Need(raft->WillOpenAt <= Now(), RaftResult::BadRaftState);
    Open(*raft);
    TellTown(From<RaftChangeState>(raft));
}

RULE(RaftOpenNow) {
    auto raft = MyRaft(RaftState::Waiting);
    PayCrystals(PriceOfWait(raft->WillOpenAt, &Blueprint::TimeCost::ProductionTime), req.CostCrystal);
    Open(*raft);
    TellTown(From<RaftChangeState>(raft));
}

static Ref<RaftBox> OpenBoxOf(const Raft& raft, int boxNo) {
    auto box = Need(Find(raft.BoxList, &RaftBox::BoxNo, int16_t(boxNo)), RaftResult::BadBoxNo);
    Need(box->BoxState == RaftBoxState::Opened, RaftResult::BadBoxState);
    return box;
}

static void FillBox(const Raft& raft, const RaftBox& box) {
    auto column = Need(
        Find(raft.ColumnList, &RaftColumn::ColumnNo, int16_t(box.BoxNo % NumbersPerLine)), RaftResult::BadColumnNo);
    auto goods = Row<Blueprint::Stuff>(column->ItemRef);
    Spend(column->ItemRef, column->ItemCount);
    Earn(Coin, goods->RaftCoin * column->ItemCount);
    AddExp(goods->RaftExp * column->ItemCount);
}

static void CloseBox(Ref<RaftBox> box) {
    box->BoxState = RaftBoxState::Closed;
    box->HelpState = RaftBoxHelpState::None; // so that the player can ask for help with another box of the line
    TellTown(From<RaftChangeBoxState>(box));
}

RULE(RaftBoxSupply) {
    auto raft = MyRaft(RaftState::Playing);
    for (int16_t boxNo : req.BoxNoList) {
        auto box = OpenBoxOf(*raft, boxNo);
        Need(!box->HelperId(), RaftResult::AlreadyHelpedBox);
        FillBox(*raft, *box);
        CloseBox(box);
    }
}

RULE(RaftBoxNeedHelp) { // the player can ask for help with one box of each line at a time
    auto raft = MyRaft(RaftState::Playing);
    auto box = OpenBoxOf(*raft, req.BoxNo);
    for (auto& other : raft->BoxList) {
        bool isInLine = other->BoxNo / NumbersPerLine == box->BoxNo / NumbersPerLine;
        Need(!isInLine || other->HelpState == RaftBoxHelpState::None, RaftResult::OverflowNeedHelpCount);
    }
    box->HelpState = RaftBoxHelpState::NeedHelp;
    TellTown(From<RaftChangeBoxState>(box));
    ScheduleNeighbour(StoredMoment("NeighbourForRaft"));
}

static void LetNeighbourHelp() {
    const int64_t neighbour = TakeScheduledNeighbour(StoredMoment("NeighbourForRaft"));
    auto raft = neighbour ? Town().Raft : nullptr;
    if (!raft || raft->RaftState != RaftState::Playing) return;
    for (auto& box : raft->BoxList)
        if (box->HelpState == RaftBoxHelpState::NeedHelp && !box->HelperId()) {
            box->HelperInfo = InfoOf(neighbour);
            TellTown(From<RaftChangeBoxState>(box));
        }
}
ON(Meanwhile) { LetNeighbourHelp(); }

static void AcceptHelp(Ref<RaftBox> box) {
    SendMail(box->HelperId(), Blueprint::SocialMailType::RaftOrderThanks, Make<SocialMail>());
    CloseBox(box);
}

RULE(RaftBoxHelpClose) {
    auto box = OpenBoxOf(*MyRaft(RaftState::Playing), req.BoxNo);
    Need(box->HelperId(), RaftResult::NotHelped);
    AcceptHelp(box);
}

// ---- another player's raft

RULE(RaftBoxSupplyHelp) {
    Need(TownId() != MyId(), RaftResult::BadTownId);
    auto raft = Need(Town().Raft, RaftResult::BadRaftId);
    Need(raft->RaftState == RaftState::Playing && Now() < raft->WillCloseAt, RaftResult::BadRaftState);
    auto box = OpenBoxOf(*raft, req.BoxNo);
    Need(!box->HelperId(), RaftResult::AlreadyHelpedBox);
    Need(box->HelpState == RaftBoxHelpState::NeedHelp, RaftResult::BadBoxHelpState);
    Need(!IsSimulated(TownId()) || NeighboursBoxes().Take(), RaftResult::OverflowNeedHelpCount);
    FillBox(*raft, *box);
    box->HelperInfo = InfoOf(MyId());
    IsSimulated(TownId()) ? CloseBox(box) : TellTown(From<RaftChangeBoxState>(box)); // neighbours always accept help
    GainHelperReward(*TermsOf(*raft));
    AnnounceDeed(Blueprint::HeadImageUnlockAction::RaftBoxAssist);
    AnnounceDeed(Blueprint::MainQuestActionType::FriendRaftBoxSupply);
    AnnounceDeed(Blueprint::GuildRaceOrderAction::RaftBoxSupplyHelp);
    AnnounceDeed(Blueprint::DailyMissionAction::RaftOrBoatOrderSupplyHelp);
}

// ---- when the raft leaves

static int FullLinesOf(const Raft& raft) {
    int full = 0;
    for (int line = 1; line <= Lines; ++line)
        full += std::ranges::none_of(raft.BoxList,
            [=](auto& box) { return box->BoxNo / NumbersPerLine == line && box->BoxState == RaftBoxState::Opened; });
    return full;
}

// If the raft's time is up and the client claims no reward, the raft also takes the boxes that helpers have filled, and
// the pay is sent by mail.
RULE(RaftClose) {
    auto raft = MyRaft(RaftState::Playing);
    const bool isLeftAlone = raft->WillCloseAt <= Now() && req.RewardCoin == 0 && req.RewardRaftPoint == 0;
    if (isLeftAlone)
        for (auto& box : raft->BoxList)
            if (box->BoxState == RaftBoxState::Opened && box->HelperId()) AcceptHelp(box);

    auto terms = TermsOf(*raft);
    const int fullLines = FullLinesOf(*raft);
    auto pay = Make<Mail>();
    int points = 0;
    for (int line = 1; line <= fullLines; ++line) {
        pay->Coin += terms->CoinsOfLine(line, raft->ColumnList);
        points += terms->PointsOfLine(line, raft->ColumnList);
    }
    if (fullLines == Lines) Add(pay->Ticket, terms->Line3RewardTicket);
    Need(isLeftAlone || req.RewardCoin == pay->Coin, RaftResult::BadRewardCoin);
    Need(isLeftAlone || req.RewardRaftPoint == points, RaftResult::BadRewardRaftPoint);
    if (fullLines > 0) {
        isLeftAlone ? MailUncollected(pay) : GainRewards(*pay);
        AddScore(MyId(), Blueprint::RankingCategory::RaftPoint, points);
        AddFame(terms->OwnerFame);
        AnnounceDeed(Blueprint::MainQuestActionType::RaftClose);
    }
    if (fullLines == Lines) AnnounceDeed(Blueprint::GoalItemEventAction::RaftCloseAllBoxClose);
    auto next = MyTown().Raft = NextRaft(raft);
    next->RaftPoint += points;
    TellTown(Make<RaftChangeAdd>(next));
}

// ---- the towns that the service sets up

static Ref<Blueprint::SlotBuilding> DockOfGrade(int grade) {
    return RowWith(&Blueprint::SlotBuilding::Grade, int8_t(grade));
}
constexpr int Broken = 1, Repaired = 2;

static void SetDock(int grade) {
    constexpr int only = 1;
    Town().SlotBuildingList.clear();
    Add(Town().SlotBuildingList, Make<SlotBuilding>(only, DockOfGrade(grade)->ID, SlotBuildingState::Normal));
}

ON(Arrival) { // a new town has no dock yet
    if (Town().SlotBuildingList.empty()) SetDock(TownId() == NpcTownId ? Repaired : Broken);
    LetNeighbourHelp();
}

static bool MoorRaft(int ownersLevel) { // false: there is no raft, or it has no boxes
    if (ownersLevel < DockOfGrade(Repaired)->LevLimit) return false;
    SetDock(Repaired);
    Town().Raft = NextRaft(Town().Raft);
    Open(*Town().Raft);
    return !Town().Raft->BoxList.empty();
}

ON(GrownPlayer) { MoorRaft(MyLevel()); }

ON(Renewal) { // brings a new raft, which can ask for help with one box
    const bool isMoored = MoorRaft(FindStored<AvatarBag>(TownId())->AvatarLevel->Level);
    if (isMoored && DoNeighboursAsk()) Town().Raft->BoxList[0]->HelpState = RaftBoxHelpState::NeedHelp;
}
}
