/*
 * Keeps the state of the town's flower garden: its seeds, its planted slots and its two upgrade
 * levels. The constructor merges the received seeds with the flower table, and
 * ChangeTownFlowerData then applies changes to the same objects. The getters work out counts,
 * times and prices from that state when asked, using the server's clock and the level tables, so
 * nothing derived has to be kept up to date.
 */
#include "state/town/town_flower_data.h"
#include "core/game/server_clock.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include <algorithm>

// Stands in for a flower that the received list doesn't mention. Rainbow flowers start open, and
// those marked special in the table start active.
static Ref<Orvo::FlowerSeed> NewDefaultSeed(const Blueprint::Flower& flower) {
    auto seed = New<Orvo::FlowerSeed>();
    seed->FlowerRef = flower.ID;
    seed->SeedOpen = TownFlowerData::IsRainbowFlower(flower.ID);
    seed->SeedActive = flower.Special;
    return seed;
}

TownFlowerData::TownFlowerData(
    Ref<Orvo::FlowerInfo> flowerInfo, List<Ref<Orvo::FlowerSeed>> flowerSeeds, List<Ref<Orvo::FlowerSlot>> flowerSlots)
    : FlowerInfo(flowerInfo), FlowerSeeds(New<List<Ref<Orvo::FlowerSeed>>>()), FlowerSlots(OrEmpty(flowerSlots)) {
    // Going through the table gives exactly one seed per flower, in table order. Received seeds
    // whose flower has no row are left out.
    for (auto [id, flower] : Table<Blueprint::Flower>()) {
        auto seed = FindBy(flowerSeeds, &Orvo::FlowerSeed::FlowerRef, id);
        FlowerSeeds.push_back(seed ? seed : NewDefaultSeed(*flower));
    }
}

// Applies one kind of change per call: the first part that is set wins, and the others are
// ignored. Seed or slot states for an unknown flower or slot number change nothing.
void TownFlowerData::ChangeTownFlowerData(Ref<Orvo::FlowerChangeBase> changeFlowers) {
    if (auto upgrade = changeFlowers->FlowerChangeInfoUpgrade) {
        FlowerInfo->FlowerSlotRef = upgrade->FlowerSlotRef;
        FlowerInfo->FlowerTimeRef = upgrade->FlowerTimeRef;
    } else if (auto active = changeFlowers->FlowerChangeSeedActive) {
        ActivateOnly(active->ActiveFlowerRefList);
    } else if (auto state = changeFlowers->FlowerChangeSeedState) {
        auto seed = GetFlowerSeed(state->FlowerRef);
        if (!seed) return;
        seed->SeedOpen = state->SeedOpen;
        seed->SupplyCount = state->SupplyCount;
        seed->SeedActive = state->SeedActive;
    } else if (auto add = changeFlowers->FlowerChangeSlotAdd) {
        // A slot that already exists is reused, which keeps slot numbers unique. Otherwise an
        // empty slot gets its number first, so that the second Replant can find it and fill it in.
        if (Replant(add->SlotNo, add->FlowerRef, add->GrowAt)) return;
        FlowerSlots.push_back(New<Orvo::FlowerSlot>());
        FlowerSlots.back()->SlotNo = add->SlotNo;
        Replant(add->SlotNo, add->FlowerRef, add->GrowAt);
    } else if (auto slot = changeFlowers->FlowerChangeSlotState) {
        Replant(slot->SlotNo, slot->FlowerRef, slot->GrowAt);
    }
}

void TownFlowerData::ActivateOnly(List<int32_t> flowerRefs) {
    // An empty list leaves the seeds as they are instead of switching them all off. With 3 and 5
    // in the list, those two become active and all others inactive.
    if (Count(flowerRefs) == 0) return;
    for (auto& seed : FlowerSeeds) seed->SeedActive = std::ranges::count(flowerRefs, seed->FlowerRef) > 0;
}

bool TownFlowerData::Replant(int16_t slotNo, int32_t flowerRef, DateTime growAt) {
    auto slot = FindBy(FlowerSlots, &Orvo::FlowerSlot::SlotNo, slotNo);
    if (!slot) return false;
    slot->FlowerRef = flowerRef;
    slot->GrowAt = growAt;
    return true;
}

void TownFlowerData::Clear() {
    FlowerSeeds.clear();
    FlowerSlots.clear();
    FlowerInfo = nullptr;
}

std::string TownFlowerData::GetFlowerName(int32_t flowerRef) {
    return L10N(Row<Blueprint::Flower>(flowerRef))->ExtName;
}

Ref<Orvo::FlowerSeed> TownFlowerData::GetFlowerSeed(int32_t flowerRef) const {
    return FindBy(FlowerSeeds, &Orvo::FlowerSeed::FlowerRef, flowerRef);
}

int32_t TownFlowerData::GetOpenSeedCount() const {
    // Rainbow flowers are left out because they are open by default and would raise the price of
    // the next seed.
    auto counts = [](auto& seed) { return seed->SeedOpen && !IsRainbowFlower(seed->FlowerRef); };
    return int32_t(std::ranges::count_if(FlowerSeeds, counts));
}

int32_t TownFlowerData::GetNextSeedDeliveryCount() const {
    constexpr int32_t seedsPricedByTable = 12, priceOfFurtherSeeds = 10;
    // The price depends on the number that the next seed will have. With 11 open, the 12th is
    // looked up in the table; with 12 open, the 13th costs the fixed 10. A number without a row
    // gives 0.
    int32_t nextSeed = GetOpenSeedCount() + 1;
    if (nextSeed > seedsPricedByTable) return priceOfFurtherSeeds;
    auto price = FindRow<Blueprint::FlowerSeedOpen>([=](auto& row) { return row.SeedQty == nextSeed; });
    return price ? price->CostFlowerQty : 0;
}

// Counts the slots whose flower has finished growing, not all slots.
int32_t TownFlowerData::GetFlowerSlotCount() const {
    return int32_t(std::ranges::count_if(FlowerSlots, [](auto& slot) { return slot->GrowAt < ServerClock->Now(); }));
}

DateTime TownFlowerData::GetGrowingFlowerTime() const {
    DateTime next;
    // The default time also means "none found yet", and is returned if nothing is growing. At
    // 10:00, with slots due at 9:50, 10:20 and 10:05, the result is 10:05.
    for (auto& slot : FlowerSlots)
        if (slot->GrowAt > ServerClock->Now() && (next == DateTime() || slot->GrowAt < next)) next = slot->GrowAt;
    return next;
}

// Returns the row of a level, or of the highest level if `level` is beyond it. Returns an empty row if there is none.
template<class R> static Ref<R> GardenLevel(int32_t level) {
    // The number of rows serves as the highest level, which relies on the IDs running from 1
    // without gaps. In a table of 10 rows, level 11 gives row 10.
    return OrNew(Row<R>(std::min(level, int32_t(Table<R>().size()))));
}

int32_t TownFlowerData::GetSlotCount() const { return FlowerInfo ? FlowerInfo->FlowerSlotRef : 0; }

int32_t TownFlowerData::GetMaxSlotCount() const {
    return GardenLevel<Blueprint::FlowerSlot>(FlowerInfo->FlowerSlotRef)->SlotQty;
}

// At the highest level this equals GetMaxSlotCount, because the level is capped. The other
// next-level getters likewise return the last row's values then.
int32_t TownFlowerData::GetNextLevelSlotCount() const {
    return GardenLevel<Blueprint::FlowerSlot>(FlowerInfo->FlowerSlotRef + 1)->SlotQty;
}

int32_t TownFlowerData::GetNextLevelSlotCountRef() const {
    return GardenLevel<Blueprint::FlowerSlot>(FlowerInfo->FlowerSlotRef + 1)->ID;
}

int32_t TownFlowerData::GetNextCostSlotCrystal() const {
    return GardenLevel<Blueprint::FlowerSlot>(FlowerInfo->FlowerSlotRef + 1)->CostSlotCrystal;
}

int32_t TownFlowerData::GetFlowerCoolTime() const {
    return GardenLevel<Blueprint::FlowerTime>(FlowerInfo->FlowerTimeRef)->CoolTime;
}

int32_t TownFlowerData::GetNextLevelFlowerCoolTime() const {
    return GardenLevel<Blueprint::FlowerTime>(FlowerInfo->FlowerTimeRef + 1)->CoolTime;
}

int32_t TownFlowerData::GetNextLevelFlowerCoolTimeRef() const {
    return GardenLevel<Blueprint::FlowerTime>(FlowerInfo->FlowerTimeRef + 1)->ID;
}

int32_t TownFlowerData::GetNextCostTimeCrystal() const {
    return GardenLevel<Blueprint::FlowerTime>(FlowerInfo->FlowerTimeRef + 1)->CostTimeCrystal;
}
