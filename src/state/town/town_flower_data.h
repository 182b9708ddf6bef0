#pragma once
#include "protocol/names.h"

// The town's flower garden: its two levels, the book of seeds, and what is planted. The rows of a level's table are
// numbered from 1; at the top, "the next level" is the top itself. What a missing row would tell is 0.
class TownFlowerData final : public Obj {
public:
    static constexpr int32_t RAINBOW_FLOWER_REF = 30209; // open from the start, and not counted among the open seeds

    TownFlowerData(Ref<Orvo::FlowerInfo> flowerInfo, List<Ref<Orvo::FlowerSeed>> flowerSeeds,
        List<Ref<Orvo::FlowerSlot>> flowerSlots);
    void ChangeTownFlowerData(Ref<Orvo::FlowerChangeBase> changeFlowers);
    void Clear();

    Ref<Orvo::FlowerInfo> FlowerInfo;        // null once cleared; then only GetSlotCount may be asked about the levels
    List<Ref<Orvo::FlowerSeed>> FlowerSeeds; // one for each row of the flowers, in their order
    List<Ref<Orvo::FlowerSlot>> FlowerSlots; // each number once

    static bool IsRainbowFlower(int32_t flowerRef) { return flowerRef == RAINBOW_FLOWER_REF; }
    static std::string GetFlowerName(int32_t flowerRef);
    Ref<Orvo::FlowerSeed> GetFlowerSeed(int32_t flowerRef) const; // null: no such flower
    int32_t GetOpenSeedCount() const;
    int32_t GetNextSeedDeliveryCount() const; // the flowers that opening another seed costs

    int32_t GetFlowerSlotCount() const;    // the flowers in bloom
    DateTime GetGrowingFlowerTime() const; // when the next one blooms; the first of all times when none grows

    int32_t GetSlotCount() const;    // the level of the slots
    int32_t GetMaxSlotCount() const; // how many that level has
    int32_t GetNextLevelSlotCount() const;
    int32_t GetNextLevelSlotCountRef() const;
    int32_t GetNextCostSlotCrystal() const;

    int32_t GetFlowerCoolTime() const; // how long a flower grows
    int32_t GetNextLevelFlowerCoolTime() const;
    int32_t GetNextLevelFlowerCoolTimeRef() const;
    int32_t GetNextCostTimeCrystal() const;

private:
    void ActivateOnly(List<int32_t> flowerRefs);
    bool Replant(int16_t slotNo, int32_t flowerRef, DateTime growAt); // false: there is no such slot
};
