#pragma once
#include "protocol/names.h"

// The town's flower garden: its seeds, and what is planted. The number of slots and the growing time each have a level,
// which is the ID of a table row, starting with 1. At the highest level, "the next level" is the same level. If a row
// is missing, its values are 0.
class TownFlowerData final : public Obj {
public:
    static constexpr int32_t RAINBOW_FLOWER_REF = 30209; // open from the start, and not counted among the open seeds

    TownFlowerData(Ref<Orvo::FlowerInfo> flowerInfo, List<Ref<Orvo::FlowerSeed>> flowerSeeds,
        List<Ref<Orvo::FlowerSlot>> flowerSlots);
    void ChangeTownFlowerData(Ref<Orvo::FlowerChangeBase> changeFlowers);
    void Clear();

    // The garden's levels. Null after Clear: then GetSlotCount returns 0, and the functions below it can't be called.
    Ref<Orvo::FlowerInfo> FlowerInfo;
    List<Ref<Orvo::FlowerSeed>> FlowerSeeds; // one for each row of the Flower table, in the same order
    List<Ref<Orvo::FlowerSlot>> FlowerSlots; // each slot number only once

    static bool IsRainbowFlower(int32_t flowerRef) { return flowerRef == RAINBOW_FLOWER_REF; }
    static std::string GetFlowerName(int32_t flowerRef);
    Ref<Orvo::FlowerSeed> GetFlowerSeed(int32_t flowerRef) const; // null: no such flower
    int32_t GetOpenSeedCount() const;
    int32_t GetNextSeedDeliveryCount() const; // how many flowers it costs to open another seed

    int32_t GetFlowerSlotCount() const;    // how many flowers are in bloom
    DateTime GetGrowingFlowerTime() const; // when the next flower blooms; DateTime(): none is growing

    int32_t GetSlotCount() const;    // the level of the slots, not their number
    int32_t GetMaxSlotCount() const; // how many slots that level has
    int32_t GetNextLevelSlotCount() const;
    int32_t GetNextLevelSlotCountRef() const;
    int32_t GetNextCostSlotCrystal() const;

    int32_t GetFlowerCoolTime() const; // how long a flower grows, in minutes
    int32_t GetNextLevelFlowerCoolTime() const;
    int32_t GetNextLevelFlowerCoolTimeRef() const;
    int32_t GetNextCostTimeCrystal() const;

private:
    void ActivateOnly(List<int32_t> flowerRefs);
    bool Replant(int16_t slotNo, int32_t flowerRef, DateTime growAt); // false: there is no such slot
};
