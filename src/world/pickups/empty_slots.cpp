/*
 * Keeps a pool of free slot indexes. Loading replaces the pool with the suitable markers from
 * DataManager, Pop draws from it, and the owner has to Push a slot back when it is free again.
 */
#include "world/pickups/empty_slots.h"
#include "foundation/math/random.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/sites/field_slot.h"

void EmptySlots::LoadFieldSlots(Blueprint::FieldSlotType type) {
    slots.clear();
    if (!DataManager::Instance().Town->IsMainArea()) return;
    for (auto& [index, marker] : DataManager::Instance().FieldSlots)
        if (auto row = Row<Blueprint::FieldSlot>(index); row && row->Type == type) slots.push_back(index);
}

void EmptySlots::LoadAnimalSlots() {
    slots.clear();
    // The limit is inclusive: at level 5, a marker with levelLimit 5 is loaded and one with 6
    // isn't.
    for (auto& [index, marker] : DataManager::Instance().AnimalSlots)
        if (marker->levelLimit <= DataManager::Instance().Resident->Level) slots.push_back(index);
}

int EmptySlots::Pop() {
    if (slots.empty()) return None;
    auto drawn = slots.begin() + Random::Range(0, int(slots.size()));
    int slot = *drawn;
    slots.erase(drawn);
    return slot;
}
