// Facilities: building and storing them, and the attractions that bring visitors to them.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/goal_event.h"
#include "protocol/money.h"
#include "protocol/town.h"
#include "services/rules/town/field_points.h"

namespace Rules {
// Takes a facility from purchase through the wait and the supply of materials to completion, moves
// it between the town and the storage, and passes a timed attraction around the finished ones. The
// rules look up what a request names, check the conditions, change the town and report the change.
// Field points count only for a finished facility in the town, so completion and retrieval add
// them and storing takes them away. An attraction goes from Added through Accepted to Closed,
// while its ExpireAt decides when another can be offered. Neighbours' plays are worked out from
// the clock when a request or event asks for them.
static Ref<Facility> MyFacility(int no) {
    return Need(Find(MyTown().FacilityList, &Facility::FacilityNo, no), FacilityResult::BadFacilityNo);
}

// The facility starts out finished and facing south. FacilityAdd hands it on to BeginToBuild,
// whereas pieces from the storage and those of a grown player's town stay as they are.
static Ref<Facility> AddFacility(int facilityRef, Ref<GrPos> pos) { // already built, in the main town
    auto facilities = MyTown().FacilityList;
    return Add(facilities, Make<Facility>(NextNo(facilities, &Facility::FacilityNo), facilityRef, MainTownRef, pos,
                               Blueprint::Direction::South, FacilityState::Normal));
}

static int PointsOfFacility(int facilityRef) { return Row<Blueprint::Facility>(facilityRef)->FieldPoint; }

// Creates the entry on first use, so callers can read or raise Count without a null check.
static Ref<FacilityInven> StoredFacilities(int facilityRef) {
    auto stored = Find(MyTown().FacilityInvenList, &FacilityInven::FacilityRef, facilityRef);
    return stored ? stored : Add(MyTown().FacilityInvenList, Make<FacilityInven>(facilityRef));
}

// ---- building

RULE(FacilityAdd) {
    auto row = Need(Row<Blueprint::Facility>(req.FacilityRef), FacilityResult::BadFacilityRef);
    Need(MyLevel() >= row->LevLimit, FacilityResult::BadFacilityRef);
    // Unfinished sites and stored pieces use up the limit too. With MaxQty 3, two in the town and
    // none stored allow one more, but two in the town and one stored give 3 < 3, which is refused.
    auto placed = std::ranges::count(MyTown().FacilityList, row->ID, [](auto& other) { return other->FacilityRef; });
    Need(placed + StoredFacilities(row->ID)->Count < row->MaxQty, FacilityResult::OverflowFacility);
    Pay(Coin, row->PriceCoin);
    Pay(Crystal, row->PriceCrystal);
    Pay(Heart, row->PriceHeart);
    auto facility = AddFacility(row->ID, req.Pos);
    Place(*facility, req);
    BeginToBuild(*facility, row->BuildTime);
    TellTown(From<FacilityChangeAdd>(facility));
}

RULE(FacilityMove) {
    auto facility = MyFacility(req.FacilityNo);
    Place(*facility, req);
    TellTown(From<FacilityChangeMove>(facility));
    AnnounceDeed(Blueprint::MainQuestActionType::FacilityMove, facility->FacilityRef);
}

RULE(FacilityTimeSkip) {
    auto facility = MyFacility(req.FacilityNo);
    NeedUnfinished(*facility);
    bool isFirst = facility->FacilityNo == 1;
    if (!isFirst || !Constant(Blueprint::ConstantType::FreePlayFirstFacilityBuildTimeSkip))
        PayCrystals(PriceOfBuilding(facility->BuildAt), req.CostCrystalSum);
    // Ends only the waiting. FacilityMaterialAddAndComplete refuses while BuildAt lies ahead, and
    // it still asks for the materials after this.
    facility->BuildAt = JustNow();
    TellTown(From<FacilityChangeState>(facility));
}

// Brings `count` pieces to the site. Returns true if it then has enough of this material.
static bool SupplySite(Ref<MaterialItem> needed, int16_t& brought, int count) {
    // If 5 are needed and 2 are there, 3 are lacking: bringing 3 returns true, bringing 1 returns
    // false and leaves 2 for a later request. A site without this material lacks 0, so only a
    // count of 0 is accepted and the result is true.
    int lacking = needed ? needed->Count - brought : 0;
    Need(count >= 0 && count <= lacking, FacilityResult::BadSupplyMaterial);
    if (needed) Spend(needed->ItemRef, count);
    brought = int16_t(brought + count);
    return count == lacking;
}

RULE(FacilityMaterialAddAndComplete) {
    auto facility = MyFacility(req.FacilityNo);
    NeedUnfinished(*facility);
    Need(facility->BuildAt <= Now(), FacilityResult::BadBuildTime);
    auto row = Row<Blueprint::Facility>(facility->FacilityRef);
    // The three calls stay outside the condition below. Joined directly with &&, a first material
    // that is still short would keep the other two from being delivered.
    bool hasFirst = SupplySite(row->Material1, facility->MaterialCount1, req.MaterialCount1);
    bool hasSecond = SupplySite(row->Material2, facility->MaterialCount2, req.MaterialCount2);
    bool hasThird = SupplySite(row->Material3, facility->MaterialCount3, req.MaterialCount3);
    if (hasFirst && hasSecond && hasThird) {
        facility->State = FacilityState::Normal;
        // The points are granted on completion, not on purchase. FacilityInvenAdd accepts only
        // Normal facilities, so it doesn't take away points for an unfinished site.
        AddFieldPoints(row->FieldPoint);
        AnnounceDeed(Blueprint::MainQuestActionType::FacilityCompletePossess, row->ID);
    }
    TellTown(From<FacilityChangeState>(facility));
}

// ---- the storage

static bool IsRunning(Ref<FacilityAttraction> attraction) {
    // An attraction that is merely offered counts as running too. No attraction, a closed one and
    // an expired one all give false.
    return attraction && attraction->State != FacilityAttractionState::Closed && attraction->ExpireAt > Now();
}

RULE(FacilityInvenAdd) {
    auto facility = MyFacility(req.FacilityNo);
    Need(facility->State == FacilityState::Normal, FacilityInvenResult::BadFacilityState);
    auto attraction = MyTown().FacilityAttraction;
    // Only the facility that hosts the running attraction is held back; the others can be stored
    // meanwhile.
    Need(!IsRunning(attraction) || attraction->FacilityNo != req.FacilityNo,
        FacilityInvenResult::FacilityAttractionNotYetClosed);
    // The capacity is shared by all kinds of facility, so the counts of the separate entries are
    // summed.
    int total = 0;
    for (auto& stored : MyTown().FacilityInvenList) total += stored->Count;
    Need(total < MyTown().FacilityStorageCapacity, FacilityInvenResult::OverflowFacilityStorageCapacity);

    Remove(MyTown().FacilityList, facility);
    TellTown(From<FacilityChangeRemove>(facility));
    // A negative amount lowers the points without announcing a deed.
    AddFieldPoints(-PointsOfFacility(facility->FacilityRef));
    auto stored = StoredFacilities(facility->FacilityRef);
    ++stored->Count;
    Tell(From<FacilityInvenChangeCount>(stored));
}

RULE(FacilityInvenRemove) {
    auto stored = StoredFacilities(req.FacilityRef);
    // Compares the count from before the decrement: a count of 1 passes and leaves 0, a count of 0
    // is refused.
    Need(stored->Count-- > 0, FacilityInvenResult::CannotRemoveFacilityFromInven);
    Tell(From<FacilityInvenChangeCount>(stored));
    // The piece comes back as a new entry with a number from NextNo, and needs neither building
    // time nor materials.
    auto facility = AddFacility(req.FacilityRef, req.Pos);
    Place(*facility, req);
    TellTown(From<FacilityChangeAddFromInven>(facility));
    AddFieldPoints(PointsOfFacility(req.FacilityRef));
    AnnounceDeed(Blueprint::MainQuestActionType::FacilityCompletePossess, req.FacilityRef);
}

RULE(FacilityStorageCapacityIncrease) {
    using enum Blueprint::ConstantType;
    auto& capacity = MyTown().FacilityStorageCapacity;
    Need(capacity < Constant(FacilityStorageCapacityMax), FacilityStorageResult::OverflowCapacityMax);
    // The price rises with each step bought. If the default is 10, the first cost 5 and the
    // increment 2, going from 12 to 13 costs 5 + 2 * 2 = 9.
    int stepsBought = capacity - Constant(FacilityStorageCapacityDefault);
    Pay(Crystal, Constant(FacilityStorageCapacityIncrementFirstCostCrystal) +
                     stepsBought * Constant(FacilityStorageCapacityIncrementCostCrystal));
    Tell(Make<FacilityStorageChangeCapacity>(++capacity));
}

// ---- attractions
// A town keeps its last attraction until that has expired, however it ended. Then the next one is offered.

static Ref<Blueprint::FacilityAttraction> AttractionTerms() { return Row<Blueprint::FacilityAttraction>(1); }

// Returns an attraction for the next built facility, since they take turns. Null: there is none.
static Ref<FacilityAttraction> NewAttraction(const TownBag& town) {
    std::vector<int> built;
    for (auto& facility : town.FacilityList)
        if (facility->State == FacilityState::Normal) built.push_back(facility->FacilityNo);
    if (built.empty()) return nullptr;
    // The search needs the numbers in ascending order, and they are taken in list order. With 1, 3
    // and 5 built, 5 follows 3, and after 5 the search reaches the end and starts again at 1.
    // Without an earlier attraction, 0 leads to the first.
    auto after = std::ranges::upper_bound(built, town.FacilityAttraction ? town.FacilityAttraction->FacilityNo : 0);
    int facilityNo = after == built.end() ? built.front() : *after;
    auto terms = AttractionTerms();
    // The goal follows the number of finished facilities within the limits of the row. With limits
    // 3 and 10, two facilities give 3 and seven give 7.
    int goal = std::clamp(int(built.size()), terms->PlayMin, terms->PlayMax);
    return Make<FacilityAttraction>(FacilityAttractionState::Added, Now() + Minutes(terms->CoolTime), facilityNo, goal);
}

// Returns the town's attraction. Refuses if it isn't in this state, or if it expired before the goal was reached.
static Ref<FacilityAttraction> AttractionOf(const TownBag& town, FacilityAttractionState state) {
    auto attraction = Need(town.FacilityAttraction, FacilityAttractionResult::BadFacilityAttractionObj);
    // A reached goal keeps the attraction usable past its expiry, so the owner can still close it
    // for the reward.
    bool isReached = attraction->PlayValue >= attraction->GoalValue;
    Need(attraction->ExpireAt > Now() || isReached, FacilityAttractionResult::AlreadyExpired);
    Need(attraction->State == state, FacilityAttractionResult::BadFacilityAttractionState);
    return attraction;
}

static void SetAttractionState(Ref<FacilityAttraction> attraction, FacilityAttractionState state) {
    attraction->State = state;
    TellTown(Make<FacilityAttractionChangeState>(state));
}

static bool HasHelped(const FacilityAttraction& attraction, int64_t player) {
    return bool(Find(attraction.HelperInfoList, &AvatarBaseInfo::AvatarID, player));
}

// Callers check beforehand that the player hasn't helped and that the goal isn't met. PlayValue
// can exceed the number of helpers, since FacilityAttractionPlayValueFill raises it without adding
// any.
static void CountPlay(FacilityAttraction& attraction, int64_t player) {
    Add(attraction.HelperInfoList, InfoOf(player));
    TellTown(Make<FacilityAttractionChangeHelperPlay>(InfoOf(player), ++attraction.PlayValue));
}

// The neighbours join in one after another, every half hour from when the attraction was offered.
static void LetNeighboursPlay(FacilityAttraction& attraction) {
    const TimeSpan between = Minutes(30);
    // Recovers the time of the offer, because NewAttraction set ExpireAt to that time plus
    // CoolTime. After ExtendIfEarned has moved ExpireAt this no longer holds, but the goal is met
    // by then and no play is added.
    DateTime comesAt = attraction.ExpireAt - Minutes(AttractionTerms()->CoolTime);
    for (int64_t neighbour : Neighbours) {
        comesAt = comesAt + between;
        if (comesAt > Now() || attraction.PlayValue >= attraction.GoalValue) return;
        // Each call goes through the neighbours from the start, so those already counted must be
        // passed over. For an offer made at 10:00, a call at 11:10 covers the turns at 10:30 and
        // 11:00 and stops at 11:30.
        if (!HasHelped(attraction, neighbour)) CountPlay(attraction, neighbour);
    }
}

// If the attraction is over and enough players took part, gives the owner more time to collect the reward. Otherwise
// returns false.
static bool ExtendIfEarned() {
    constexpr double minutesToCollect = 30;
    auto attraction = MyTown().FacilityAttraction;
    if (!attraction || IsRunning(attraction) || attraction->State != FacilityAttractionState::Accepted) return false;
    // Turns that came up since the last call are counted first, as they may be what reaches the
    // goal.
    LetNeighboursPlay(*attraction);
    if (attraction->PlayValue < attraction->GoalValue) return false;
    attraction->ExpireAt = Now() + Minutes(minutesToCollect);
    return true;
}

RULE(FacilityAttractionAdd) {
    NeedLevel(AttractionTerms()->Level);
    auto& attraction = MyTown().FacilityAttraction;
    Need(!attraction || attraction->ExpireAt <= Now(), FacilityAttractionResult::NotYetClosed);
    // An extended attraction is sent out again as it is, still Accepted. A new one replaces the
    // old only after NewAttraction has read from it whose turn is next.
    if (!ExtendIfEarned()) attraction = Need(NewAttraction(MyTown()), FacilityAttractionResult::BadFacilityObj);
    TellTown(Make<FacilityAttractionChangeAdd>(attraction));
}

// Neighbours whose turn has come join in now. Otherwise they might join while the player is paying crystals to replace
// them.
RULE(FacilityAttractionAccept) {
    auto attraction = AttractionOf(MyTown(), FacilityAttractionState::Added);
    SetAttractionState(attraction, FacilityAttractionState::Accepted);
    LetNeighboursPlay(*attraction);
}

RULE(FacilityAttractionHelperPlay) {
    Need(TownId() != MyId(), FacilityAttractionResult::BadTownPermit);
    // Looks at the town being visited, not at the helper's own.
    auto attraction = AttractionOf(Town(), FacilityAttractionState::Accepted);
    Need(!HasHelped(*attraction, MyId()), FacilityAttractionResult::AlreadyPlayed);
    Need(attraction->PlayValue < attraction->GoalValue, FacilityAttractionResult::BadPlayValue);
    CountPlay(*attraction, MyId());
}

RULE(FacilityAttractionPlayValueFill) {
    auto attraction = AttractionOf(MyTown(), FacilityAttractionState::Accepted);
    // Only the missing plays are paid for: with a goal of 5 and 3 plays, that is 2 times the
    // price.
    int missing = attraction->GoalValue - attraction->PlayValue;
    Need(missing > 0, FacilityAttractionResult::BadPlayValue);
    Pay(Crystal, missing * AttractionTerms()->CostCrystal);
    attraction->PlayValue = attraction->GoalValue;
    // The helper is empty, because nobody has helped.
    TellTown(Make<FacilityAttractionChangeHelperPlay>(Make<AvatarBaseInfo>(), attraction->PlayValue));
}

RULE(FacilityAttractionClose) {
    auto attraction = AttractionOf(MyTown(), FacilityAttractionState::Accepted);
    Need(attraction->PlayValue >= attraction->GoalValue, FacilityAttractionResult::BadPlayValue);
    // Closing also prevents a second reward, because AttractionOf then refuses the state.
    SetAttractionState(attraction, FacilityAttractionState::Closed);
    AddFame(attraction->GoalValue * AttractionTerms()->FameRewardPerPlay);
    AnnounceDeed(Blueprint::GoalItemEventAction::FacilityAttractionClose);
}

RULE(FacilityAttractionRemove) {
    // Gives the attraction up without fame. ExpireAt stays, so the next offer has to wait until
    // then.
    SetAttractionState(AttractionOf(MyTown(), FacilityAttractionState::Accepted), FacilityAttractionState::Closed);
}

// ---- the towns that the service sets up

ON(NewPlayer) {
    MyTown().FacilityStorageCapacity = int16_t(Constant(Blueprint::ConstantType::FacilityStorageCapacityDefault));
}

ON(GrownPlayer) {
    for (auto [id, row] : Table<Blueprint::Facility>()) {
        if (row->LevLimit > MyLevel()) continue;
        AddFacility(id, event.land.Take(row->Area));
        // Added directly, without the message and the deed that AddFieldPoints would send.
        MyTown().FieldPoint += row->FieldPoint;
    }
}

ON(Renewal) { // if no attraction is running, starts one that guests can help with
    auto& attraction = Town().FacilityAttraction;
    if (IsRunning(attraction)) return;
    attraction = NewAttraction(Town());
    // Skips the owner's acceptance, since FacilityAttractionHelperPlay refuses an attraction that
    // is only Added. With no finished facility there is none to start, and the old one is dropped.
    if (attraction) attraction->State = FacilityAttractionState::Accepted;
}

static void WelcomeNeighbours() {
    auto attraction = Town().FacilityAttraction;
    if (TownId() == MyId() && IsRunning(attraction) && attraction->State == FacilityAttractionState::Accepted)
        LetNeighboursPlay(*attraction);
}

ON(Arrival) {
    // Must come before WelcomeNeighbours, which passes over an expired attraction.
    if (TownId() == MyId()) ExtendIfEarned();
    WelcomeNeighbours();
}
ON(Meanwhile) { WelcomeNeighbours(); }
}
