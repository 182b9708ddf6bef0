// The dragon boats. Each takes away a few boxes of goods and returns with materials. Then it has a new order.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/constant.h"
#include "protocol/goal_event.h"
#include "protocol/guild_race.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "services/rules/orders/box_goods.h"

namespace Rules {
// ---- orders

static int RandomBoxCount(const Blueprint::Boat& row) {
    // The ratios are weights and needn't add up to 100. With 50, 30 and 20, a draw from 0 to 99
    // gives 3 boxes below 50, 4 below 80 and otherwise 5.
    int draw = Random::Range(0, row.BoxCount3Ratio + row.BoxCount4Ratio + row.BoxCount5Ratio);
    return draw < row.BoxCount3Ratio ? 3 : draw < row.BoxCount3Ratio + row.BoxCount4Ratio ? 4 : 5;
}

// Leaves out the boat `ref` because it is still in the list while its successor is being drawn.
// The successor may therefore ask for the same goods again.
static std::set<int> GoodsOfOtherBoats(int ref) {
    std::set<int> goods;
    for (auto& boat : Town().BoatList)
        if (boat->BoatRef != ref)
            for (auto& box : boat->BoxList) goods.insert(box->ItemRef);
    return goods;
}

// Only builds the boat; the caller has to put it into the town's list. The length of the later
// voyage is drawn here too, but it starts to count in LeaveIfFull.
static Ref<Boat> NewBoat(int ref) {
    const int boxes = RandomBoxCount(*Row<Blueprint::Boat>(ref));
    auto terms = TermsForLevel<Blueprint::BoatOrder>();
    auto boat = Make<Boat>(ref, BoatState::Supplying,
        Random::Range(terms->BoatRewardCoolTimeMinuteMin, terms->BoatRewardCoolTimeMinuteMax + 1));
    // The table limits the value of the whole boat, so each box gets an equal part, rounded down.
    // With 900 to 1600 and 3 boxes, each box is worth 300 to 533.
    WantedGoods inEachBox{&Blueprint::Stuff::BoatOrder, /*maxKinds=*/1, terms->ValueMin / boxes,
        terms->ValueMax / boxes, terms->InvenCheckPml, terms->FactoryCheckPml};
    int number = 0;
    // Boxes are numbered from 1. There can be fewer than `boxes` of them, even none, if the player
    // can't have any suitable goods.
    for (auto& goods : GoodsForBoxes(boxes, inEachBox, GoodsOfOtherBoats(ref)))
        Add(boat->BoxList, Make<BoatBox>(++number, goods->ItemRef, goods->Count));
    return boat;
}

static void Receive(Ref<Boat> last, Ref<Boat> next) { // last may be null
    Remove(MyTown().BoatList, last);
    Add(MyTown().BoatList, next);
    TellTown(Make<BoatChangeAdd>(next));
}

// Finds a boat in the player's own town and refuses the request if it is absent or in another
// state, so callers can use the result without a null check.
static Ref<Boat> MyBoat(int ref, BoatState state) {
    auto boat = Need(Find(MyTown().BoatList, &Boat::BoatRef, ref), BoatResult::BadBoatRef);
    Need(boat->BoatState == state, BoatResult::BadBoatState);
    return boat;
}

RULE(BoatAdd) { // Boats have to be added in the order of their IDs.
    auto boats = MyTown().BoatList;
    NeedPermit(Blueprint::PermitActionType::BoatOrder);
    auto row = Need(Row<Blueprint::Boat>(req.BoatRef), BoatResult::BadBoatRef);
    Need(!Find(boats, &Boat::BoatRef, req.BoatRef), BoatResult::AlreadyAdded);
    // With two boats, only number 3 is accepted. This works because a switch or a collected reward
    // replaces a boat and leaves the number of boats as it was.
    Need(req.BoatRef == int(boats.size()) + 1, BoatResult::CannotAdd);
    NeedLevel(row->Lv);
    if (row->PriceCoin > 0) Pay(Coin, row->PriceCoin);
    Receive(nullptr, NewBoat(row->ID));
}

RULE(BoatSwitch) {
    auto boat = MyBoat(req.BoatRef, BoatState::Supplying);
    Pay(Crystal, Constant(Blueprint::ConstantType::BoatSwitchCostCrystal));
    Receive(boat, NewBoat(req.BoatRef));
}

// ---- what a boat brings

static Ref<RewardItem> ItemOf(const Blueprint::BoatOrderReward& row) {
    return Make<RewardItem>(row.RewardItemId, row.Qty);
}

// The first reward is the material that the player has the least of, so that building is never held up for long.
static List<Ref<RewardItem>> RandomRewards() {
    constexpr int draws = 3;
    std::vector<Ref<Blueprint::BoatOrderReward>> rows;
    int weights = 0;
    for (auto [id, row] : Table<Blueprint::BoatOrderReward>())
        if (row->UnlockLevel <= MyLevel()) {
            rows.push_back(row);
            weights += row->RandomRatio;
        }
    auto rewards = New<List<Ref<RewardItem>>>();
    Add(rewards, ItemOf(**std::ranges::min_element(
                     rows, {}, [](auto& row) { return OwnedCount(Stock::Stuff, row->RewardItemId); })));
    while (rewards.size() < draws) {
        int draw = Random::Range(0, weights);
        // Walks through the rows and subtracts their weights until the draw falls below zero. With
        // weights 50, 30 and 20, a draw of 60 becomes 10, then -20, and selects the second row.
        auto row = std::ranges::find_if(rows, [&](auto& each) { return (draw -= each->RandomRatio) < 0; });
        Add(rewards, ItemOf(**row));
    }
    return rewards;
}

// ---- boxes

static void TellBoxState(const Boat& boat, const BoatBox& box) {
    TellTown(Make<BoatChangeBoxState>(boat.BoatRef, box.BoxNo, box.BoxState, box.HelpState,
        box.HelperId ? InfoOf(box.HelperId) : Ref<AvatarBaseInfo>()));
}

static Ref<BoatBox> OpenBoxOf(const Boat& boat, int16_t boxNo) {
    auto box = Need(Find(boat.BoxList, &BoatBox::BoxNo, boxNo), BoatResult::BadBoxNo);
    Need(box->BoxState == BoatBoxState::Opened, BoatResult::BadBoxState);
    return box;
}

// Keeps the helper's ID, so the message still names the helper. Both states must be set before
// TellBoxState, which sends what the box holds at that moment.
static void CloseBox(const Boat& boat, BoatBox& box) {
    box.BoxState = BoatBoxState::Closed;
    box.HelpState = BoatBoxHelpState::None; // so that the player can ask for help with another box
    TellBoxState(boat, box);
}

// Does nothing while a box is open. The fame and deeds go to the player who makes the request, so
// only rules for the player's own boats call this.
static void LeaveIfFull(Ref<Boat> boat) {
    if (std::ranges::any_of(boat->BoxList, [](auto& box) { return box->BoxState == BoatBoxState::Opened; })) return;
    boat->BoatState = BoatState::SupplyDone;
    // The time and the rewards are set before the message is made from the boat.
    boat->RewardAt = Now() + Minutes(boat->RewardCoolTime);
    boat->RewardList = RandomRewards();
    TellTown(From<BoatChangeState>(boat));
    AddFame(TermsForLevel<Blueprint::BoatOrder>()->OwnerFame);
    AnnounceDeed(Blueprint::GuildRaceOrderAction::BoatSupplyDone);
    AnnounceDeed(Blueprint::MainQuestActionType::BoatOrderSupplyDone);
    AnnounceDeed(Blueprint::GoalItemEventAction::BoatClose);
}

// A number that occurs twice in the request is refused the second time, because its box is closed
// by then. Boxes that a helper has filled go through BoatBoxHelpClose instead, so that nobody pays
// for them twice.
RULE(BoatBoxSupply) {
    auto boat = MyBoat(req.BoatRef, BoatState::Supplying);
    for (int16_t boxNo : req.BoxNoList) {
        auto box = OpenBoxOf(*boat, boxNo);
        Need(!box->HelperId, BoatResult::AlreadyHelpedBox);
        Spend(box->ItemRef, box->ItemCount);
        AddExp(Row<Blueprint::Stuff>(box->ItemRef)->BoatExp * box->ItemCount);
        CloseBox(*boat, *box);
    }
    LeaveIfFull(boat);
}

RULE(BoatBoxNeedHelp) { // the player can ask for help with one box of each boat at a time
    auto boat = MyBoat(req.BoatRef, BoatState::Supplying);
    auto box = OpenBoxOf(*boat, req.BoxNo);
    // A box that has been helped keeps NeedHelp until it is closed. The player therefore has to
    // accept that help before asking for another box of this boat.
    for (auto& other : boat->BoxList)
        Need(other->HelpState == BoatBoxHelpState::None, BoatResult::OverflowNeedHelpCount);
    box->HelpState = BoatBoxHelpState::NeedHelp;
    TellBoxState(*boat, *box);
    // All boats share this one moment. A request made while a visit is already planned doesn't
    // postpone it.
    ScheduleNeighbour(StoredMoment("NeighbourForBoats"));
}

// Leaves both states of the box alone: it stays open until the help is accepted.
static void SetHelper(BoatBox& box, int64_t helper) {
    box.HelperId = helper;
    box.HelperHead = InfoOf(helper)->Head;
}

// One visit serves every waiting box on all boats. Taking the neighbour also clears the stored
// moment, so the visit is used up even if no box is waiting anymore. Boats that have left need no
// check, since their boxes are closed and no longer ask.
static void LetNeighbourHelp() {
    const int64_t neighbour = TakeScheduledNeighbour(StoredMoment("NeighbourForBoats"));
    if (!neighbour) return;
    for (auto& boat : Town().BoatList)
        for (auto& box : boat->BoxList)
            if (box->HelpState == BoatBoxHelpState::NeedHelp && !box->HelperId) {
                SetHelper(*box, neighbour);
                TellBoxState(*boat, *box);
            }
}
ON(Arrival) { LetNeighbourHelp(); }
ON(Meanwhile) { LetNeighbourHelp(); }

// Takes no goods and gives no experience, because a box with a helper is already filled. It may be
// the last open box, hence the check whether the boat can leave.
RULE(BoatBoxHelpClose) {
    auto boat = MyBoat(req.BoatRef, BoatState::Supplying);
    auto box = OpenBoxOf(*boat, req.BoxNo);
    Need(box->HelperId, BoatResult::NotHelped);
    SendMail(box->HelperId, Blueprint::SocialMailType::BoatOrderThanks, Make<SocialMail>());
    CloseBox(*boat, *box);
    LeaveIfFull(boat);
}

RULE(BoatBoxSupplyHelp) { // fills a box in another player's town
    Need(TownId() != MyId(), BoatResult::BadTownId);
    auto boat = Need(Find(Town().BoatList, &Boat::BoatRef, req.BoatRef), BoatResult::BadBoatRef);
    Need(boat->BoatState == BoatState::Supplying, BoatResult::BadBoatState);
    auto box = OpenBoxOf(*boat, req.BoxNo);
    Need(!box->HelperId, BoatResult::AlreadyHelpedBox);
    Need(box->HelpState == BoatBoxHelpState::NeedHelp, BoatResult::BadBoxHelpState);
    // The token is taken after all other checks on the box, so a box that can't be helped costs
    // none. In the towns of other players, the left side is true and no token is touched.
    Need(!IsSimulated(TownId()) || NeighboursBoxes().Take(), BoatResult::OverflowNeedHelpCount);
    Spend(box->ItemRef, box->ItemCount);
    auto goods = Row<Blueprint::Stuff>(box->ItemRef);
    Earn(Coin, goods->BoatHelpCoin * box->ItemCount);
    AddExp(goods->BoatExp * box->ItemCount);
    SetHelper(*box, MyId());
    // The helper must be set before this, because both branches send the box with its helper. In a
    // player's town the box stays open until the owner calls BoatBoxHelpClose.
    IsSimulated(TownId()) ? CloseBox(*boat, *box) : TellBoxState(*boat, *box); // neighbours always accept help
    GainHelperReward(*TermsForLevel<Blueprint::BoatOrder>());
    AnnounceDeed(Blueprint::GuildRaceOrderAction::BoatBoxSupplyHelp);
    AnnounceDeed(Blueprint::DailyMissionAction::RaftOrBoatOrderSupplyHelp);
}

// ---- the boat's return

RULE(BoatRewardCoolTimeSkip) {
    auto boat = MyBoat(req.BoatRef, BoatState::SupplyDone);
    // Once the wait is over there is nothing to pay for, and the player can collect directly.
    Need(boat->RewardAt > Now(), BoatResult::BadBoatState);
    PayCrystals(PriceOfWait(boat->RewardAt, &Blueprint::TimeCost::ProductionTime), req.CostCrystal);
    // Satisfies the time check in BoatRewardCollect at once; the boat stays in SupplyDone until
    // then.
    boat->RewardAt = JustNow();
    TellTown(From<BoatChangeRewardAt>(boat));
}

RULE(BoatRewardCollect) {
    auto boat = MyBoat(req.BoatRef, BoatState::SupplyDone);
    Need(boat->RewardAt <= Now(), BoatResult::NotCollectTime);
    // The rewards must be gained before the boat is replaced. The new boat is in Supplying, so a
    // repeated request is refused.
    for (auto& reward : boat->RewardList) Gain(reward);
    Receive(boat, NewBoat(req.BoatRef));
}

// ---- the towns that the service sets up

static void MoorBoats(int ownersLevel) {
    // Starts from an empty list, so calling this again replaces the boats. An owner below the
    // permit's level ends up with none.
    Town().BoatList.clear();
    if (ownersLevel < RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::BoatOrder)->Level) return;
    // `ownersLevel` decides only which boats there are; their boxes follow MyLevel() through
    // NewBoat. Each boat is added before the next is drawn, so that the next can avoid its goods.
    for (auto [id, row] : Table<Blueprint::Boat>())
        if (row->Lv <= ownersLevel) Add(Town().BoatList, NewBoat(id));
}

ON(GrownPlayer) { MoorBoats(MyLevel()); }

ON(Renewal) { // brings new boats, which can each ask for help with one box
    MoorBoats(FindStored<AvatarBag>(TownId())->AvatarLevel->Level);
    if (!DoNeighboursAsk()) return;
    // A boat has no boxes if no goods were found for it.
    for (auto& boat : Town().BoatList)
        if (!boat->BoxList.empty()) boat->BoxList[0]->HelpState = BoatBoxHelpState::NeedHelp;
}
}
