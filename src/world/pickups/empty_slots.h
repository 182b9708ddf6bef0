#pragma once
#include "protocol/names.h"
#include <vector>

// The slotIndex of each free marker on the map for one kind of thing: flowers, shellfish or animals.
class EmptySlots {
public:
    static constexpr int None = -1;

    void LoadFieldSlots(Blueprint::FieldSlotType type); // loads none outside the town's main area
    void LoadAnimalSlots();                             // loads the slots that the level of the town's owner allows
    void Clear() { slots.clear(); }

    int Pop(); // removes and returns a random slot; None if none is left
    void Push(int slot) { slots.push_back(slot); }
    size_t Count() const { return slots.size(); }

private:
    std::vector<int> slots;
};
