// The flower garden. The client chooses the positions of the flowers.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/quest.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
constexpr int FirstFlowerSlots = 3, FirstFlowerTime = 1;

// Returns the seed of this flower. If the town has none, adds a closed one.
static Ref<FlowerSeed> SeedOf(int flowerRef) {
    // Looking up a seed can therefore change the town, unlike the search in FlowersWhose.
    auto seed = Find(MyTown().FlowerSeedList, &FlowerSeed::FlowerRef, flowerRef);
    return seed ? seed : Add(MyTown().FlowerSeedList, Make<FlowerSeed>(flowerRef));
}

static void OpenSeed(int flowerRef) {
    auto seed = SeedOf(flowerRef);
    seed->SeedOpen = seed->SeedActive = true;
}

// Returns the flowers whose seed has this value in `flag`, except special flowers.
static std::vector<int> FlowersWhose(bool FlowerSeed::* flag, bool is) {
    std::vector<int> flowers;
    for (auto [id, kind] : Table<Blueprint::Flower>()) {
        // A flower without a seed entry counts as false for either flag, so it is among the closed
        // and the inactive ones.
        auto seed = Find(MyTown().FlowerSeedList, &FlowerSeed::FlowerRef, id);
        if (!kind->Special && (seed && (*seed).*flag) == is) flowers.push_back(id);
    }
    return flowers;
}

// Usually returns a flower whose seed is active. Sometimes it is special, or one whose seed is still closed. Players
// can collect those to open the seed.
static int RandomFlower() {
    using enum Blueprint::ConstantType;
    constexpr int OneBlownInOf = 4;
    // The upper bound is exclusive. With ratios of 90 and 10, the draws 0 to 9 out of 0 to 99 give
    // the special flower.
    if (Random::Range(0, Constant(FlowerNormalRatio) + Constant(FlowerSpecialRatio)) < Constant(FlowerSpecialRatio))
        return RowWith(&Blueprint::Flower::Special, true)->ID;
    auto flowers = FlowersWhose(&FlowerSeed::SeedOpen, false);
    // While some seed is closed, one draw in four keeps the closed flowers. Once all are open, the
    // list is empty and the active ones are used every time. At least one seed must be active, or
    // the draw below has nothing to choose from.
    if (flowers.empty() || Random::Range(0, OneBlownInOf) != 0) flowers = FlowersWhose(&FlowerSeed::SeedActive, true);
    return flowers.at(size_t(Random::Range(0, int(flowers.size()))));
}

// Adds the slots that are missing. They are in bloom immediately, and their flowers alternate between the active seeds.
static void FillFlowerSlots() {
    auto& town = MyTown();
    auto sown = FlowersWhose(&FlowerSeed::SeedActive, true);
    // FlowerSlotRef is the ID of a row, and the row holds the number of slots. Existing slots are
    // left alone. With active flowers A and B, growing from 3 slots to 5 adds B as slot 4 and A as
    // slot 5.
    size_t slots = size_t(Row<Blueprint::FlowerSlot>(town.FlowerInfo->FlowerSlotRef)->SlotQty);
    for (size_t i = town.FlowerSlotList.size(); i < slots; ++i)
        Tell(From<FlowerChangeSlotAdd>(
            Add(town.FlowerSlotList, Make<FlowerSlot>(i + 1, sown.at(i % sown.size()), JustNow()))));
}

ON(NewPlayer) {
    MyTown().FlowerInfo = Make<FlowerInfo>(FirstFlowerSlots, FirstFlowerTime);
    // Must come before FillFlowerSlots, which divides by the number of active seeds.
    OpenSeed(RowWith(&Blueprint::Flower::Special, false)->ID);
    FillFlowerSlots();
}

ON(GrownPlayer) {
    if (MyLevel() < RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::Flower)->Level) return;
    for (auto [id, kind] : Table<Blueprint::Flower>()) OpenSeed(id);
    // Picks the last upgrade, which relies on the rows being numbered from 1 without gaps.
    MyTown().FlowerInfo->FlowerSlotRef = int(Table<Blueprint::FlowerSlot>().size());
    FillFlowerSlots();
}

RULE(FlowerSlotCollect) {
    for (int16_t no : req.SlotNoList) {
        auto slot = Need(Find(MyTown().FlowerSlotList, &FlowerSlot::SlotNo, no), FlowerResult::BadSlotNo);
        Need(slot->GrowAt <= Now(), FlowerResult::BadGrowAt);
        // All rewards use the flower that was in bloom, so they have to precede the new draw. The
        // new GrowAt also makes a slot number listed twice fail, as long as the CoolTime is above
        // zero.
        Gain(slot->FlowerRef, 1);
        AddExp(Row<Blueprint::Stuff>(slot->FlowerRef)->Exp);
        AnnounceDeed(Blueprint::MainQuestActionType::WildFlowerCollect, slot->FlowerRef);
        AnnounceDeed(Blueprint::AchievementAction::WildObjectCollectFlower, slot->FlowerRef);
        slot->FlowerRef = RandomFlower();
        slot->GrowAt = Now() + Minutes(Row<Blueprint::FlowerTime>(MyTown().FlowerInfo->FlowerTimeRef)->CoolTime);
        Tell(From<FlowerChangeSlotState>(slot));
    }
}

RULE(FlowerSeedSupply) {
    Need(Row<Blueprint::Flower>(req.FlowerRef), FlowerResult::BadFlowerRef);
    auto seed = SeedOf(req.FlowerRef);
    Need(!seed->SeedOpen, FlowerResult::AlreadySeedOpened);
    Need(req.SupplyCount >= 0, FlowerResult::BadSupplyCount); // 0 opens a seed that already has enough flowers
    // The price depends on how many ordinary seeds are open already, not on which flower is
    // supplied. With 4 open, the row for the 5th seed applies.
    auto nextSeed = int16_t(FlowersWhose(&FlowerSeed::SeedOpen, true).size() + 1);
    int cost =
        Need(RowWith(&Blueprint::FlowerSeedOpen::SeedQty, nextSeed), FlowerResult::BadNextOpenCost)->CostFlowerQty;
    // Allows no more than what is still lacking. At a cost of 10 with 4 supplied, up to 6 are
    // accepted. If the supply already exceeds the cost, only 0 is.
    Need(req.SupplyCount <= std::max(cost - seed->SupplyCount, 0), FlowerResult::OverflowSupplyCount);
    Spend(req.FlowerRef, req.SupplyCount);
    seed->SupplyCount += req.SupplyCount;
    if (seed->SupplyCount >= cost) OpenSeed(req.FlowerRef);
    Tell(From<FlowerChangeSeedState>(seed));
}

RULE(FlowerSeedActive) {
    for (int flower : req.ActiveFlowerRefList) Need(SeedOf(flower)->SeedOpen, FlowerResult::BadSeedActiveRef);
    // The list replaces the whole selection, so seeds that it leaves out become inactive.
    for (auto& seed : MyTown().FlowerSeedList)
        seed->SeedActive = std::ranges::count(req.ActiveFlowerRefList, seed->FlowerRef) > 0;
    // Reads the flags set just above, so it has to follow them. Special flowers don't count, which
    // keeps an ordinary one for RandomFlower and FillFlowerSlots.
    Need(!FlowersWhose(&FlowerSeed::SeedActive, true).empty(), FlowerResult::BadSeedActiveRefList);
    auto change = Make<FlowerChangeSeedActive>();
    change->ActiveFlowerRefList = req.ActiveFlowerRefList;
    Tell(change);
}

RULE(FlowerInfoSlotUpgrade) {
    auto info = MyTown().FlowerInfo;
    // Upgrades go one step at a time, and the client must name exactly the next one.
    Need(req.NewFlowerSlotRef == ++info->FlowerSlotRef, FlowerResult::BadNewSlot);
    Pay(Crystal, Need(Row<Blueprint::FlowerSlot>(info->FlowerSlotRef), FlowerResult::BadNewSlotRef)->CostSlotCrystal);
    Tell(From<FlowerChangeInfoUpgrade>(info));
    FillFlowerSlots();
}

RULE(FlowerInfoTimeUpgrade) {
    auto info = MyTown().FlowerInfo;
    Need(req.NewFlowerTimeRef == ++info->FlowerTimeRef, FlowerResult::BadNewTime);
    Pay(Crystal, Need(Row<Blueprint::FlowerTime>(info->FlowerTimeRef), FlowerResult::BadNewTimeRef)->CostTimeCrystal);
    Tell(From<FlowerChangeInfoUpgrade>(info));
}
}
