// The aquarium: its building, its fish, and the till for the coins that they earn.
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rules/games/fishing.h"
#include "services/rules/player.h"
#include <cmath>

namespace Rules {
using Habitat = Blueprint::FishHabitat;

// Refuses if the town has no aquarium, whatever state the building would need to be in.
static Ref<Aquarium> AquariumOf(TownBag& town) { return Need(town.Aquarium, AquariumResult::BadAquariumId); }

// For what needs a finished aquarium. Moving and completing use AquariumOf instead, since they
// must also work during construction.
static Ref<Aquarium> OpenAquariumOf(TownBag& town) {
    Need(AquariumOf(town)->State == AquariumState::Normal, AquariumResult::BadBuildingState);
    return town.Aquarium;
}

static Ref<Aquarium> MyOpenAquarium() { return OpenAquariumOf(MyTown()); }

static int FishInTank(const Aquarium& aquarium, Habitat habitat) {
    return int(std::ranges::count_if(aquarium.FishList, [=](auto& fish) { return fish->Habitat == habitat; }));
}

// Doesn't check for room and doesn't update the earnings. Callers do both.
static Ref<Fish> PutIntoTank(Aquarium& aquarium, const Blueprint::Fish& kind, int grade, int size) {
    int no = NextNo(aquarium.FishList, &Fish::FishNo);
    return Add(aquarium.FishList, Make<Fish>(no, kind.ID, size, grade, kind.Habitat));
}

// Tanks are made when first asked for, so a missing tank means the same as one that nobody has
// fed. That is why Renewal can simply clear the list.
static Ref<FishTank> TankOf(Aquarium& aquarium, Habitat habitat) {
    auto tank = Find(aquarium.FishTankList, &FishTank::Habitat, habitat);
    return tank ? tank : Add(aquarium.FishTankList, Make<FishTank>(habitat));
}

// Adds up what the fish have earned so far, as the client does, and sets the rate for those that are there now. Nothing
// is earned while the aquarium is being built.
static Ref<AquariumFishRewardInfo> UpdateEarnings(Aquarium& aquarium) {
    // A till that has just been made starts now with nothing in it, so the sum below adds 0 for
    // it.
    if (!aquarium.FishRewardInfo) aquarium.FishRewardInfo = Make<AquariumFishRewardInfo>(0, Now());
    auto till = aquarium.FishRewardInfo;
    // Whole minutes are paid, and the start moves on by just those. After 150 seconds, 2 minutes
    // are paid and 30 seconds remain for the next call.
    int64_t minutes = (Now() - till->FishRewardStartAt).ticks / Minutes(1).ticks;
    // Uses the rate stored by the previous call, since that one applied during these minutes. The
    // fraction of a coin is dropped: 7 minutes at a rate of 0.5 add 3 coins.
    double coins = till->RemainFishReward + std::trunc(float(minutes) * till->FishRewardPerTime);
    // The limit is applied before the conversion to int, so a very long absence can't overflow it.
    till->RemainFishReward = int(std::min<double>(coins, Row<Blueprint::Aquarium>(aquarium.AquariumRef)->CoinLimit));
    till->FishRewardStartAt = till->FishRewardStartAt + Minutes(double(minutes));
    // The rate is built anew from the fish present now. Callers therefore change the fish or the
    // building first and call this afterwards: the past is still paid at the old rate, and the new
    // one counts from here. Fish without a grade row add nothing.
    till->FishRewardPerTime = 0;
    for (auto& fish : aquarium.FishList)
        if (auto row = FishGradeOf(fish->FishRef, fish->Grade); row && aquarium.State == AquariumState::Normal)
            till->FishRewardPerTime += row->CoinPerTime;
    return till;
}

// ---- the towns that the service sets up

ON(GrownPlayer) { // builds the best aquarium for the level, with room for one more fish in each tank
    constexpr int coinsInTill = 120;
    auto best = HighestRowForLevel<Blueprint::Aquarium>();
    if (!best) return;
    auto aquarium = MyTown().Aquarium = Make<Aquarium>(best->ID, MainTownRef,
        event.land.Take(best->Area, District::HighStreet), Blueprint::Direction::South, AquariumState::Normal, Now());
    // Fills the tanks in table order with fish of grade 1 at their greatest size, skipping
    // rarities above 3. A tank with room for 3 gets 2.
    for (auto [id, kind] : Table<Blueprint::Fish>()) {
        int room = kind->Habitat == Habitat::Sea ? best->SeaFishTank : best->RiverFishTank;
        bool isLegendary = kind->FishRarity > 3;
        if (!isLegendary && FishInTank(*aquarium, kind->Habitat) < room - 1)
            PutIntoTank(*aquarium, *kind, /*grade=*/1, FishGradeOf(id, 1)->SizeMax);
    }
    // Called once the fish are in, so that the new till starts with their rate. The coins are set
    // afterwards because the call returns the till with 0.
    UpdateEarnings(*aquarium)->RemainFishReward = coinsInTill;
}

// The sender is the owner of the town the player is in. That is the player when collecting, but
// can be someone else at Renewal.
static void ThankForFeeding(const AvatarBaseInfo& helper) {
    auto thanks = Make<SocialMail>();
    thanks->Heart = 1;
    SendMail(helper.AvatarID, Blueprint::SocialMailType::AquariumFishFeedThanks, thanks, /*sender=*/TownId());
}

// Thanks those who have fed the fish, and makes the fish hungry again. Also empties the till, because the coin of a full
// till would hide the tin of fish food.
ON(Renewal) {
    if (!Town().Aquarium) return;
    for (auto& tank : Town().Aquarium->FishTankList)
        if (tank->HelperInfo) ThankForFeeding(*tank->HelperInfo);
    // Without tanks there are no helpers, so the fish can be fed again.
    Town().Aquarium->FishTankList.clear();
    // The earnings are settled before the till is emptied. Setting the coins to 0 alone would
    // leave the old start time, and the next update would pay for the minutes before it.
    UpdateEarnings(*Town().Aquarium)->RemainFishReward = 0;
}

// ---- the building

static void BeginGrade(Aquarium& aquarium, Ref<Blueprint::Aquarium> grade) {
    // Shared by building and upgrading. The caller has already checked that this grade is the
    // right one.
    NeedLevel(grade->LevLimit);
    Pay(Coin, grade->Price);
    SpendMaterials(grade);
    BeginToBuild(aquarium, grade->BuildTime);
    // Needs its place between these lines: after BeginToBuild, so that the rate follows the new
    // building state, and before the new AquariumRef, from which the coin limit is read.
    UpdateEarnings(aquarium); // up to the limit of the previous grade
    aquarium.AquariumRef = grade->ID;
}

RULE(AquariumAdd) {
    auto grade = Need(Row<Blueprint::Aquarium>(req.AquariumRef), AquariumResult::BadAquariumRef);
    // Higher grades are reached through AquariumUpgrade, one at a time.
    Need(grade->Grade == 1, AquariumResult::BadAquariumGrade);
    // A town has one aquarium at most.
    Need(!MyTown().Aquarium, AquariumResult::BadAquariumId);
    auto aquarium = MyTown().Aquarium = Make<Aquarium>(grade->ID);
    Place(*aquarium, req);
    BeginGrade(*aquarium, grade);
    TellTown(From<AquariumChangeAdd>(aquarium));
}

RULE(AquariumMove) {
    auto aquarium = AquariumOf(MyTown());
    Place(*aquarium, req);
    TellTown(From<AquariumChangeMove>(aquarium));
}

RULE(AquariumUpgrade) {
    auto aquarium = MyOpenAquarium();
    auto next = Need(Row<Blueprint::Aquarium>(req.AquariumRef), AquariumResult::BadAquariumRef);
    // Grades can't be skipped: from grade 2, just a row of grade 3 is accepted.
    Need(next->Grade == Row<Blueprint::Aquarium>(aquarium->AquariumRef)->Grade + 1, AquariumResult::BadAquariumGrade);
    BeginGrade(*aquarium, next);
    TellTown(From<AquariumChangeState>(aquarium));
}

RULE(AquariumComplete) {
    auto aquarium = AquariumOf(MyTown());
    // Must come before UpdateEarnings, which gives a rate above 0 only in the Normal state.
    Complete(*aquarium);
    TellTown(From<AquariumChangeState>(aquarium));
    ack.FishRewardInfo = UpdateEarnings(*aquarium);
}

RULE(AquariumCompleteNow) {
    auto aquarium = AquariumOf(MyTown());
    CompleteNow(*aquarium, req.CostCrystalSum);
    TellTown(From<AquariumChangeState>(aquarium));
    ack.FishRewardInfo = UpdateEarnings(*aquarium);
}

// ---- the fish

RULE(AquariumFishAdd) {
    auto aquarium = MyOpenAquarium();
    auto grade = Row<Blueprint::Aquarium>(aquarium->AquariumRef);
    auto kind = Need(Row<Blueprint::Fish>(req.FishRef), AquariumResult::BadFishRef);
    Need(TakeFromKeepnet(req.FishRef, req.FishGrade, req.FishSize), AquariumResult::NoFishInKeepnet);
    if (kind->Habitat == Habitat::Sea)
        Need(FishInTank(*aquarium, Habitat::Sea) < grade->SeaFishTank, AquariumResult::OverflowSeaFishTank);
    else
        Need(FishInTank(*aquarium, Habitat::River) < grade->RiverFishTank, AquariumResult::OverflowRiverFishTank);
    // The fish goes in before the earnings are updated, so it counts for the rate from now on but
    // not for the minutes before.
    TellTown(Make<AquariumChangeFishAdd>(PutIntoTank(*aquarium, *kind, req.FishGrade, req.FishSize)));
    ack.FishRewardInfo = UpdateEarnings(*aquarium);
    AnnounceDeed(Blueprint::MainQuestActionType::AquariumFishAdd, kind->ID);
}

RULE(AquariumFishRemove) {
    auto aquarium = MyOpenAquarium();
    // A FishNo that isn't in the tank is refused before anything is removed.
    Remove(aquarium->FishList, Need(Find(aquarium->FishList, &Fish::FishNo, req.FishNo), AquariumResult::BadFishNo));
    TellTown(Make<AquariumChangeFishRemove>(req.FishNo));
    ack.FishRewardInfo = UpdateEarnings(*aquarium);
}

RULE(AquariumFishRewardCollect) {
    // Brings the till up to date first, so the request is compared with what has been earned by
    // now.
    auto till = ack.FishRewardInfo = UpdateEarnings(*MyOpenAquarium());
    // Without this check a negative amount would pass the next one and add coins to the till.
    Need(req.Reward > 0, AquariumResult::BadFishReward);
    Need(req.Reward <= till->RemainFishReward, AquariumResult::UnderflowFishReward);
    // The client may ask for less than there is. The rest stays in the till.
    till->RemainFishReward -= req.Reward;
    Earn(Coin, req.Reward);
}

// ---- feeding other players' fish

RULE(AquariumFishFeed) {
    Need(TownId() != MyId(), AquariumResult::BadTownPermit);
    auto aquarium = OpenAquariumOf(Town());
    // The number of fish serves as the condition: 0 refuses.
    Need(FishInTank(*aquarium, req.Habitat), AquariumResult::NoFishInTank);
    auto tank = TankOf(*aquarium, req.Habitat);
    // One helper for each tank, until the owner collects the reward or Renewal clears the tanks.
    Need(!tank->HelperInfo, AquariumResult::AlreadyFeed);
    // Take changes the count, so it comes after the other checks. The info put into the response
    // below already has the new count.
    Need(FishFeed().Take(), AquariumResult::UnderflowFishFeed);
    ack.AquariumFishFeedInfo = Me().AquariumFishFeedInfo;
    tank->HelperInfo = InfoOf(MyId());
    TellTown(Make<AquariumChangeFishTankState>(req.Habitat, tank->HelperInfo));
    Earn(Heart, Constant(Blueprint::ConstantType::AquariumFishFeedHelperRewardHeart));
    Gain(Row<Blueprint::Aquarium>(aquarium->AquariumRef)->HelperTicketReward, Stock::Ticket);
    AnnounceDeed(Blueprint::PenaltyActionType::AquariumFishFeed);
}

RULE(AquariumFishFeedRewardCollect) { // also thanks the helper by mail
    auto tank = TankOf(*MyOpenAquarium(), req.Habitat);
    // Takes the helper out and clears the field in one step. A second request finds null and is
    // refused, so the helper is thanked once, and the tank can be fed again.
    auto helper = Need(std::exchange(tank->HelperInfo, nullptr), AquariumResult::BadHelpState);
    TellTown(Make<AquariumChangeFishTankState>(req.Habitat));
    ThankForFeeding(*helper);
}
}
