// Ranches and their livestock.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "protocol/ranch.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/avatar/skills.h"
#include "services/rules/player.h"

namespace Rules {
// ---- ranches

static Ref<Ranch> MyRanch(int no) {
    return Need(Find(MyTown().RanchList, &Ranch::RanchNo, no), RanchResult::BadRanchNo);
}

// With 0 minutes the ranch is usable immediately. Otherwise it waits for RanchComplete or
// RanchCompleteNow.
static Ref<Ranch> AddRanch(int ranchRef, int townRef, Ref<GrPos> pos, Blueprint::Direction direction, int minutes) {
    auto ranches = MyTown().RanchList;
    return Add(ranches, Make<Ranch>(NextNo(ranches, &Ranch::RanchNo), ranchRef, townRef, pos, direction,
                            minutes > 0 ? RanchState::WaitForBuild : RanchState::Normal, Now() + Minutes(minutes)));
}

struct RanchTerms {
    int level = 0, price = 0, minutes = 0; // level 0: a town can't have any more
};

// Chooses by how many ranches of this kind the town has, including those still being built. An
// owner of one gets the second level limit, price and building time, and an owner of three gets
// level 0, which RanchAdd refuses.
static RanchTerms TermsOfNextRanch(const Blueprint::Ranch& kind) {
    switch (std::ranges::count(MyTown().RanchList, kind.ID, [](auto& ranch) { return ranch->RanchRef; })) {
    case 0: return {kind.LevLimit1, kind.Price1, kind.BuildTime1};
    case 1: return {kind.LevLimit2, kind.Price2, kind.BuildTime2};
    case 2: return {kind.LevLimit3, kind.Price3, kind.BuildTime3};
    default: return {};
    }
}

RULE(RanchAdd) {
    auto terms = TermsOfNextRanch(*Need(Row<Blueprint::Ranch>(req.RanchRef), RanchResult::BadRanchRef));
    Need(terms.level, RanchResult::OverflowRanch);
    NeedLevel(terms.level);
    NeedOpenArea(req.TownRef);
    Pay(Coin, terms.price);
    TellTown(From<RanchChangeAdd>(AddRanch(req.RanchRef, req.TownRef, req.Pos, req.Direction, terms.minutes)));
    // A ranch that takes time to build is announced by AnnounceFinished instead, so the deed
    // counts once and only for a finished ranch.
    if (terms.minutes == 0) AnnounceDeed(Blueprint::MainQuestActionType::RanchCompletePossess, req.RanchRef);
}

RULE(RanchMove) {
    auto ranch = MyRanch(req.RanchNo);
    Place(*ranch, req);
    TellTown(From<RanchChangeMove>(ranch));
}

RULE(RanchRemove) {
    auto ranch = MyRanch(req.RanchNo);
    // The animals go too, since the ranch holds them. Both the terms of the next ranch and the
    // price of animals follow from what is left.
    Remove(MyTown().RanchList, ranch);
    TellTown(From<RanchChangeRemove>(ranch));
}

static void AnnounceFinished(Ref<Ranch> ranch) {
    TellTown(From<RanchChangeState>(ranch));
    AnnounceDeed(Blueprint::MainQuestActionType::RanchCompletePossess, ranch->RanchRef);
}

RULE(RanchComplete) {
    auto ranch = MyRanch(req.RanchNo);
    Complete(*ranch);
    AnnounceFinished(ranch);
}

RULE(RanchCompleteNow) {
    auto ranch = MyRanch(req.RanchNo);
    CompleteNow(*ranch, req.CostCrystalSum);
    AnnounceFinished(ranch);
}

// ---- livestock

static std::vector<Ref<Livestock>> AllLivestock(TownBag& town) {
    std::vector<Ref<Livestock>> animals;
    for (auto& ranch : town.RanchList)
        for (auto& animal : ranch->LivestockList) animals.push_back(animal);
    return animals;
}

static Ref<Livestock> MyLivestock(int ranchNo, int16_t no) {
    return Need(Find(MyRanch(ranchNo)->LivestockList, &Livestock::LivestockNo, no), LivestockResult::BadLivestockNo);
}

// Animals are numbered across the whole town, because clients identify objects by type and number.
static Ref<Livestock> AddLivestock(Ranch& ranch, int livestockRef) {
    int last = 0;
    // Continues from the highest number in any ranch. With 1 and 2 in one ranch and 5 in another,
    // the next animal is 6, and the gaps stay unused. The default time makes it start out hungry.
    for (auto& animal : AllLivestock(MyTown())) last = std::max<int>(last, animal->LivestockNo);
    return Add(ranch.LivestockList, Make<Livestock>(last + 1, livestockRef, DateTime(), ranch.RanchNo));
}

static void SetProduceAt(Ref<Livestock> animal, DateTime produceAt) {
    animal->ProduceAt = produceAt;
    TellTown(From<LivestockChangeState>(animal));
}

// ProduceAt holds the whole state of an animal. The default time means hungry, a later time than
// now means producing, and any other means that the product is ready.
static bool IsHungry(const Livestock& animal) { return animal.ProduceAt == DateTime(); }

// The price rises with each ranch that the player has filled.
static int PriceOfLivestock(const Blueprint::Livestock& kind, const Blueprint::Ranch& home) {
    auto owned = std::ranges::count(AllLivestock(MyTown()), kind.ID, [](auto& animal) { return animal->LivestockRef; });
    // With a MaxLivestockQty of 6, animals 1 to 6 cost Price1, 7 to 12 cost Price2 and later ones
    // Price3. Animals of this kind are counted across all ranches, not just the one being filled.
    if (owned < home.MaxLivestockQty) return kind.Price1;
    return owned < 2 * home.MaxLivestockQty ? kind.Price2 : kind.Price3;
}

RULE(LivestockBuy) {
    auto kind = Need(Row<Blueprint::Livestock>(req.LivestockRef), LivestockResult::BadLivestockRef);
    auto ranch = MyRanch(req.RanchNo);
    auto home = Row<Blueprint::Ranch>(ranch->RanchRef);
    NeedLevel(kind->LevLimit);
    // A ranch that is still being built can't take animals.
    Need(ranch->State == RanchState::Normal, LivestockResult::BadRanchNo);
    Need(home->Type == kind->Type, LivestockResult::BadLivestockType);
    Need(std::ssize(ranch->LivestockList) < home->MaxLivestockQty, LivestockResult::OverflowLivestock);
    // Has to precede AddLivestock, or the new animal would count towards its own price.
    Pay(Coin, PriceOfLivestock(*kind, *home));
    TellTown(Make<LivestockChangeAdd>(AddLivestock(*ranch, kind->ID)));
    AnnounceDeed(Blueprint::MainQuestActionType::LivestockPossess, kind->ID);
}

RULE(LivestockFeedPut) {
    for (auto& target : req.RanchLiveStockList) {
        auto animal = MyLivestock(target->RanchNo, target->LivestockNo);
        auto kind = Row<Blueprint::Livestock>(animal->LivestockRef);
        // Also stops an animal listed twice, which is already producing at its second turn.
        Need(IsHungry(*animal), LivestockResult::NotHungry);
        Spend(kind->Feed, 1);
        SetProduceAt(animal, Now() + TimeWithSkill(Blueprint::SkillType::Ranch, Minutes(kind->ProductionTime)));
        AnnounceDeed(Blueprint::MainQuestActionType::LivestockFeedPut, kind->ID);
    }
}

RULE(LivestockProductFinishNow) {
    auto animal = MyLivestock(req.RanchNo, req.LivestockNo);
    // Hungry animals fail here as well, because their default time isn't later than now.
    Need(Now() < animal->ProduceAt, LivestockResult::NotProducing);
    // Players up to and including this level finish for free.
    if (MyLevel() > Constant(Blueprint::ConstantType::FreePlayLivestockProductFinishNowLevel))
        PayCrystals(PriceOfWait(animal->ProduceAt, &Blueprint::TimeCost::LivestockProductionTime), req.CostCrystalSum);
    SetProduceAt(animal, JustNow());
}

// Achievements have a separate action for each kind of animal, such as LivestockProductCollectCow.
static std::string CollectActionOf(const Blueprint::Livestock& kind) {
    // Works on a copy, so the table keeps its spelling. A BoneName of "cow" gives
    // LivestockProductCollectCow. The name must not be empty, since its first letter is changed in
    // place.
    std::string name = kind.BoneName;
    name.front() = char(std::toupper(name.front()));
    return "LivestockProductCollect" + name;
}

RULE(LivestockProductCollect) {
    for (auto& target : req.RanchLiveStockList) {
        auto animal = MyLivestock(target->RanchNo, target->LivestockNo);
        // Hunger needs its own test, because the default time would otherwise pass as a finished
        // product.
        Need(!IsHungry(*animal) && animal->ProduceAt <= Now(), LivestockResult::NotProduced);
        // Makes the animal hungry again before the rewards, so a second mention of it in the same
        // request is refused.
        SetProduceAt(animal, DateTime());
        auto kind = Row<Blueprint::Livestock>(animal->LivestockRef);
        auto product = kind->Product;
        Gain(product);
        AddProductionExp(Blueprint::SkillType::Ranch, product->ItemRef, product->Count);
        AnnounceDeed(Blueprint::MainQuestActionType::LivestockProductCollect, product->ItemRef, product->Count);
        AnnounceToEach(Deed{CollectActionOf(*kind), product->ItemRef, product->Count});
    }
}

// ---- a grown town

// Adds a ranch for each kind of animal, with room for one more. One animal is hungry, one is producing, and the
// products of the others are ready.
ON(GrownPlayer) {
    for (auto [id, kind] : Table<Blueprint::Livestock>()) {
        if (kind->LevLimit > MyLevel()) continue;
        auto home = RowWith(&Blueprint::Ranch::Type, kind->Type);
        auto ranch = AddRanch(home->ID, MainTownRef, event.land.Take(home->Area, District::Pasture),
            Blueprint::Direction::South, /*minutes=*/0);
        // Stays hungry, as AddLivestock sets no time. At a MaxLivestockQty of 6, one producing and
        // three ready animals follow, which makes 5 and leaves one place free.
        AddLivestock(*ranch, id);
        AddLivestock(*ranch, id)->ProduceAt = Now() + Minutes(kind->ProductionTime);
        while (std::ssize(ranch->LivestockList) < home->MaxLivestockQty - 1)
            AddLivestock(*ranch, id)->ProduceAt = JustNow();
    }
}

// No feed is used, and the plain ProductionTime applies without the skill. Animals that are
// already producing keep their time.
ON(Renewal) { // animals that are hungry or whose product is ready start to produce
    for (auto& animal : AllLivestock(Town()))
        if (animal->ProduceAt <= Now())
            animal->ProduceAt = Now() + Minutes(Row<Blueprint::Livestock>(animal->LivestockRef)->ProductionTime);
}
}
