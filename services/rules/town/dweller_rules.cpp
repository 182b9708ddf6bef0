// Dwellers. Players invite them with special tickets and raise their grades. Dwellers work for the order board, have
// missions that require goods, and go out to trade specialties for other things.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include "services/rules/town/invitations.h"
#include <random>

namespace Rules {
using Permit = Blueprint::PermitActionType;

ON(Arrival) {
    // Applies to the town visited, whoever owns it. An info that exists is kept.
    auto& info = Town().DwellerInfo;
    if (!info) info = Make<DwellerInfo>(/*capacity=*/1);
}

// Also the permission check for the rules below, some of which call it just for that. A missing
// info and a level that is too low are refused in the same way.
static DwellerInfo& MyDwellers(Permit permit = Permit::DwellerInvitation) {
    auto& info = MyTown().DwellerInfo;
    // Responses about dwellers have no result for a level that is too low.
    if (!info || MyLevel() < RowWith(&Blueprint::ActionPermit::Action, permit)->Level) throw Refusal{{"BadTownPermit"}};
    return *info;
}

static Ref<Dweller> MyDweller(int group, Permit permit = Permit::DwellerInvitation) {
    // Dwellers are found by their group, which stays the same when they are upgraded, whereas
    // DwellerRef changes with the grade.
    auto dweller = Find(MyDwellers(permit).DwellerList, &Dweller::DwellerGroupRef, group);
    return dweller ? dweller : throw Refusal{{"BadDwellerGroupRef"}};
}

static Ref<Blueprint::Dweller> RowOf(const Dweller& dweller) { return Row<Blueprint::Dweller>(dweller.DwellerRef); }

// ---- dwellers move in and reach new grades

static void AddMission(DwellerMissionChangeAdd& change, int missionRef) {
    // A dweller row can have fewer than three missions. A reference without a row is skipped.
    auto row = Row<Blueprint::DwellerMission>(missionRef);
    if (!row) return;
    auto missions = MyTown().DwellerMissionList;
    auto mission = Make<DwellerMission>(NextNo(missions, &DwellerMission::MissionNo), change.DwellerRef, missionRef);
    int16_t number = 0;
    for (auto& need : {row->Box1, row->Box2, row->Box3, row->Box4, row->Box5, row->Box6}) {
        // Counts the empty boxes too, so that the number matches the column in the table: if Box1
        // and Box3 are set, the boxes get the numbers 1 and 3.
        ++number;
        if (!need) continue;
        Add(mission->MissionBoxList, Make<DwellerMissionBox>(mission->MissionNo, number, need->ItemRef, need->Count));
    }
    // The same mission goes into the town and into the change that will be reported.
    Add(missions, mission);
    Add(change.DwellerMissionList, mission);
}

// Adds the missions of this grade. Those of earlier grades are kept.
static Ref<DwellerMissionChangeAdd> AddMissionsOf(const Blueprint::Dweller& row) {
    auto change = Make<DwellerMissionChangeAdd>(row.ID);
    for (int mission : {row.MissionID1, row.MissionID2, row.MissionID3}) AddMission(*change, mission);
    return change;
}

// Adds one dweller for every few levels. The first one is already working.
ON(GrownPlayer) {
    // With the permit at level 10, dwellers come at levels 10, 15, 20 and so on. A player of level
    // 22 gets three.
    constexpr int levelsForEach = 5;
    auto& info = MyTown().DwellerInfo;
    if (!info) info = Make<DwellerInfo>(/*capacity=*/1);
    int level = RowWith(&Blueprint::ActionPermit::Action, Permit::DwellerInvitation)->Level;
    for (auto [id, row] : Table<Blueprint::Dweller>()) {
        // Taking just grade B avoids adding the same dweller again for its higher grades.
        if (row->Grade != Blueprint::DwellerGradeType::B || level > MyLevel()) continue;
        auto dweller = Add(info->DwellerList, Make<Dweller>(row->GroupID, id));
        // The size is read after adding, so 1 means the first dweller. One at work fits even the
        // smallest capacity.
        if (info->DwellerList.size() == 1) dweller->ActionState = DwellerActionState::Running;
        AddMissionsOf(*row);
        level += levelsForEach;
    }
}

RULE(DwellerAdd) {
    auto dwellers = MyDwellers().DwellerList;
    auto row = Need(Row<Blueprint::Dweller>(req.DwellerRef), DwellerResult::BadDwellerRef);
    // Dwellers start at grade B. Higher grades come through DwellerUpgrade.
    Need(row->Grade == Blueprint::DwellerGradeType::B, DwellerResult::BadDwellerRef);
    // Searches by group, so a dweller who has been upgraded since still counts as present.
    Need(!Find(dwellers, &Dweller::DwellerGroupRef, row->GroupID), DwellerResult::AlreadyHave);
    // Paid after the checks and before the dweller is added.
    Spend(Stock::Ticket, row->TicketID, row->TicketAmount);
    TellTown(From<DwellerChangeAdd>(Add(dwellers, Make<Dweller>(row->GroupID, row->ID))));
    Tell(AddMissionsOf(*row));
    AnnounceDeed(Blueprint::HeadImageUnlockAction::DwellerCount);
}

RULE(DwellerUpgrade) {
    auto dweller = MyDweller(req.DwellerGroupRef);
    auto row = Need(Row<Blueprint::Dweller>(req.DwellerRef), DwellerResult::BadNewDwellerRef);
    // The new row must be for the same dweller and exactly one grade higher. This relies on the
    // enum listing the grades in ascending order without gaps.
    bool isNext = row->GroupID == dweller->DwellerGroupRef && int(row->Grade) == int(RowOf(*dweller)->Grade) + 1;
    Need(isNext, DwellerResult::BadNewDwellerRef);
    Spend(Stock::Ticket, row->TicketID, row->TicketAmount);
    // The dweller object stays and just its row changes, so work state and orders, which refer to
    // the group, aren't affected.
    dweller->DwellerRef = row->ID;
    TellTown(From<DwellerChangeUpgrade>(dweller));
    Tell(AddMissionsOf(*row));
}

// An unknown ticket counts as not exchangeable, so both references of a request can be tested
// without a separate null check.
static bool IsExchangeable(int ticketRef) {
    auto ticket = Row<Blueprint::Ticket>(ticketRef);
    return ticket && ticket->Type == Blueprint::TicketType::Dweller && ticket->Exchange;
}

RULE(DwellerTicketExchange) {
    // Called for its checks alone.
    MyDwellers();
    const int ratio = Constant(Blueprint::ConstantType::DwellerTicketExchangeRatio), count = req.SourceTicketCount;
    Need(IsExchangeable(req.SourceTicketRef), DwellerResult::BadSourceDwellerTicketRef);
    Need(IsExchangeable(req.TargetTicketRef) && req.TargetTicketRef != req.SourceTicketRef,
        DwellerResult::BadTargetDwellerTicketRef);
    // Nothing is rounded. At a ratio of 3, 6 tickets give 2, and 7 are refused. The first
    // condition is needed because 0 and negative multiples would pass the second.
    Need(count > 0 && count % ratio == 0, DwellerResult::BadDwellerTicketCount);
    Spend(Stock::Ticket, req.SourceTicketRef, count);
    Gain(Stock::Ticket, req.TargetTicketRef, count / ratio);
}

// ---- work
// A dweller at work earns nothing directly, but raises what the order board pays.

static Ref<DwellerOrder> OrderOf(const Dweller& dweller) {
    // Null if the dweller isn't out on an order. There is at most one order for each dweller,
    // because DwellerOrderSupply refuses a second.
    return Find(MyTown().DwellerOrderList, &DwellerOrder::DwellerGroupRef, dweller.DwellerGroupRef);
}

static void SetActionState(Ref<Dweller> dweller, DwellerActionState state) {
    // Stopping a dweller who is already stopped is refused, and so is starting one at work. The
    // start time is therefore not reset by a repeated request.
    Need(dweller->ActionState != state, DwellerActionResult::BadActionState);
    dweller->ActionState = state;
    dweller->ActionRewardStartAt = Now();
    TellTown(From<DwellerActionChangeState>(dweller));
}

RULE(DwellerActionRun) {
    auto dweller = MyDweller(req.DwellerGroupRef);
    // A dweller who is out can't work. DwellerOrderSupply has the opposite check, so the two never
    // overlap.
    Need(!OrderOf(*dweller), DwellerActionResult::BadDwellerOrderState);
    auto atWork = std::ranges::count(
        MyDwellers().DwellerList, DwellerActionState::Running, [](auto& other) { return other->ActionState; });
    // Strictly less, because the dweller to be started isn't in the count yet. With a capacity of
    // 2, a second may start but not a third.
    Need(atWork < MyDwellers().DwellerActionCapacity, DwellerActionResult::OverflowDwellerAction);
    SetActionState(dweller, DwellerActionState::Running);
}

RULE(DwellerActionStop) { SetActionState(MyDweller(req.DwellerGroupRef), DwellerActionState::Stopped); }

RULE(DwellerActionCapacityIncrease) {
    // A reference, so the increment in the last line changes the stored capacity.
    auto& capacity = MyDwellers().DwellerActionCapacity;
    // The row is found by the new capacity. When there is none, the greatest capacity has been
    // reached.
    auto next = Need(Row<Blueprint::DwellerActionSlot>(capacity + 1), DwellerActionResult::BadDwellerActionSlotData);
    // A town without a house counts as having 0 points. The points are a threshold and aren't used
    // up.
    int points = MyTown().House ? MyTown().House->InteriorPoint : 0;
    Need(points >= next->InteriorPoint, DwellerActionResult::UnderflowInteriorPoint);
    TellTown(Make<DwellerActionChangeCapacity>(++capacity));
}

// ---- missions
// Each mission can be done only once.

static Ref<DwellerMission> MyOpenMission(int missionNo) {
    MyDwellers();
    auto mission = Need(Find(MyTown().DwellerMissionList, &DwellerMission::MissionNo, missionNo),
        DwellerMissionResult::BadDwellerMissionNo);
    // Closed missions stay in the list, so a repeated request gets AlreadyClosed and not
    // BadDwellerMissionNo.
    Need(mission->State == MissionState::Opened, DwellerMissionResult::AlreadyClosed);
    return mission;
}

RULE(DwellerMissionBoxSupply) {
    auto mission = MyOpenMission(req.MissionNo);
    auto box = Need(Find(mission->MissionBoxList, &DwellerMissionBox::BoxNo, req.BoxNo),
        DwellerMissionResult::BadDwellerMissionBoxId);
    // A box can be filled in several steps: with 5 remaining, 3 may be supplied now and 2 later,
    // but not 6. Counts below 1 are refused, since a negative one would increase what remains.
    Need(req.Count > 0 && req.Count <= box->RemainCount, DwellerMissionResult::BadBoxState);
    Spend(box->ItemRef, req.Count);
    box->RemainCount = int16_t(box->RemainCount - req.Count);
    // DwellerMissionClose relies on this state, not on the count.
    if (box->RemainCount == 0) box->BoxState = MissionBoxState::Closed;
    Tell(From<DwellerMissionChangeBoxState>(box));
    // Experience comes with each delivery, in proportion to the count, so splitting it up makes no
    // difference to the sum.
    AddExp(Row<Blueprint::Stuff>(box->ItemRef)->DwellerMissionExp * req.Count);
}

RULE(DwellerMissionClose) {
    auto mission = MyOpenMission(req.MissionNo);
    // One open box is enough to refuse. The reward comes after this loop.
    for (auto& box : mission->MissionBoxList)
        Need(box->BoxState == MissionBoxState::Closed, DwellerMissionResult::BadBoxState);
    // 0 means that the mission has no clothes as a reward.
    if (int clothes = Row<Blueprint::DwellerMission>(mission->MissionRef)->EquipmentReward)
        Gain(Stock::Equipment, clothes, 1);
    mission->State = MissionState::Closed;
    Tell(From<DwellerMissionChangeState>(mission));
}

// ---- orders
// What the dweller will bring is drawn when the order starts.

bool IsUselessInvitation(int ticketRef) {
    // The question arises just for dweller tickets. Others are always useful.
    if (Row<Blueprint::Ticket>(ticketRef)->Type != Blueprint::TicketType::Dweller) return false;
    auto& info = FindStored<TownBag>(MyId())->DwellerInfo;
    // Looks for a dweller of grade S that the player doesn't have yet. The comparison is by row,
    // so one owned at grade A is still missing here. Without any dweller info, all of them are
    // missing.
    auto isMissing = [&](auto& row) {
        return row.Grade == Blueprint::DwellerGradeType::S &&
               !(info && Find(info->DwellerList, &Dweller::DwellerRef, row.ID));
    };
    return !FindRow<Blueprint::Dweller>(isMissing);
}

static int RandomRewardFor(int stuffRef, Blueprint::DwellerGradeType grade) {
    using enum Blueprint::DwellerGradeType;
    auto order = Row<Blueprint::DwellerOrder>(stuffRef);
    // The better the dweller's grade, the different the reward group; anything but B and A uses
    // the group for S.
    const int group = grade == B ? order->RewardGroupB : grade == A ? order->RewardGroupA : order->RewardGroupS;
    std::vector<int> rewards, ratios;
    for (auto [id, reward] : Table<Blueprint::DwellerOrderReward>()) {
        bool isTicket = reward->RewardItemType == Blueprint::DwellerOrderRewardType::Ticket;
        // Useless tickets are left out before the draw, so their share goes to the remaining
        // rewards in proportion.
        if (reward->RewardGroup != group || (isTicket && IsUselessInvitation(reward->RewardItemId))) continue;
        rewards.push_back(id);
        ratios.push_back(reward->RandomRatio);
    }
    // The two lists run in parallel, so the drawn index fits both. Ratios of 1 and 3 give the
    // second reward in 75% of cases. If no reward is left, at() throws.
    return rewards.at(std::discrete_distribution<size_t>(ratios.begin(), ratios.end())(Random::generator->bits));
}

RULE(DwellerOrderSupply) {
    auto dweller = MyDweller(req.DwellerGroupRef, Permit::LuckyShop);
    auto row = RowOf(*dweller);
    Need(!OrderOf(*dweller), DwellerOrderResult::AlreadySupplied);
    // The dweller has to be stopped first; the order doesn't do this by itself.
    Need(dweller->ActionState == DwellerActionState::Stopped, DwellerOrderResult::BadDwellerState);
    const int count = int(req.ItemList.size());
    Need(count >= 1 && count <= row->DwellerOrderSlotCount, DwellerOrderResult::BadSupplyItemCount);
    // The wait grows with the number of goods: 3 goods at 60 minutes each take 180 minutes.
    auto wait = Minutes(count * Constant(Blueprint::ConstantType::DwellerOrderSupplyTimeMinute));
    auto order = Make<DwellerOrder>(dweller->DwellerGroupRef, Now() + wait);
    // The same goods may be listed more than once. Each entry is checked, paid for and gets its
    // own draw.
    for (int stuffRef : req.ItemList) {
        Need(std::ranges::count(row->DwellerOrderStuff, stuffRef) > 0, DwellerOrderResult::BadSupplyItem);
        Spend(stuffRef, 1);
        // Stores the reference of the reward row. The item and quantity are looked up when the
        // order is collected.
        order->RewardList.push_back(RandomRewardFor(stuffRef, row->Grade));
    }
    Tell(From<DwellerOrderChangeAdd>(Add(MyTown().DwellerOrderList, order)));
}

static Ref<DwellerOrder> MyOrder(int group) {
    return Need(OrderOf(*MyDweller(group, Permit::LuckyShop)), DwellerOrderResult::BadDwellerOrder);
}

// Reward types that aren't listed count as ordinary goods.
static Stock StockOf(Blueprint::DwellerOrderRewardType type) {
    switch (type) {
    case Blueprint::DwellerOrderRewardType::Artifact: return Stock::Artifact;
    case Blueprint::DwellerOrderRewardType::Equipment: return Stock::Equipment;
    case Blueprint::DwellerOrderRewardType::Furniture: return Stock::Furniture;
    case Blueprint::DwellerOrderRewardType::Ticket: return Stock::Ticket;
    default: return Stock::Stuff;
    }
}

RULE(DwellerOrderCollect) {
    auto order = MyOrder(req.DwellerGroupRef);
    // Collecting is possible from the exact moment of RewardAt onwards.
    Need(order->RewardAt <= Now(), DwellerOrderResult::BadRewardTime);
    for (int rewardRef : order->RewardList)
        if (auto reward = Row<Blueprint::DwellerOrderReward>(rewardRef))
            Gain(StockOf(reward->RewardItemType), reward->RewardItemId, reward->Qty);
    // Once the order is gone, the dweller can work or take another order. The local reference
    // still serves for the report.
    Remove(MyTown().DwellerOrderList, order);
    Tell(From<DwellerOrderChangeRemove>(order));
}

RULE(DwellerOrderTimeSkip) {
    auto order = MyOrder(req.DwellerGroupRef);
    // Must come before RewardAt is changed, because the price is worked out from the wait that
    // remains.
    PayCrystals(PriceOfWait(order->RewardAt, &Blueprint::TimeCost::DwellerOrderTime), req.CostCrystal);
    // Just the time is changed. The rewards drawn at the start stay the same and still have to be
    // collected.
    order->RewardAt = JustNow();
    Tell(From<DwellerOrderChangeTime>(order));
}
}
