#pragma once
#include "protocol/names.h"
#include <vector>

// The markers of the map on which nothing stands yet, by their slotIndex.
class EmptySlots {
public:
    static constexpr int None = -1;

    void LoadFieldSlots(Blueprint::FieldSlotType type); // none outside the town's main area
    void LoadAnimalSlots();                             // those that the owner's level allows
    void Clear() { slots.clear(); }

    int Pop(); // any of them, or None
    void GiveBack(int slot) { slots.push_back(slot); }
    size_t Count() const { return slots.size(); }

private:
    std::vector<int> slots;
};
