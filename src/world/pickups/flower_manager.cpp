/*
 * Gives flowers a marker and shows them once they bloom. A flower is in Ctrls while it blooms and
 * in the spawner while it waits, and it holds its marker in both cases. Add chooses between the
 * two, and the spawner passes the flower to Spawn later.
 */
#include "world/pickups/flower_manager.h"
#include "protocol/farm.h"
#include "state/tables/expected_row.h"
#include "state/town/field_object_data.h"

static InstanceID FlowerID(int flowerSlotNo) { return {IdentifierType::Flower, flowerSlotNo}; }

FlowerManager::FlowerManager() : spawner([](Ref<FlowerData> data) { Instance().Spawn(data); }) {}

FlowerManager::~FlowerManager() = default;

void FlowerManager::Plant(Ref<Orvo::FlowerSlot> slot) {
    // Comes before PopEmptySlot, so that the old flower's marker is free again and can be drawn
    // for the new one.
    Despawn(slot->SlotNo);
    if (!ExpectedRow<Blueprint::Flower>(slot->FlowerRef, "FlowerRef is null: ")) return;
    if (int place = PopEmptySlot(); place != EmptySlots::None) Add(New<FlowerData>(slot, place));
}

void FlowerManager::Add(Ref<FlowerData> data) {
    if (data->State() == FlowerData::FlowerSeedState::Normal)
        Spawn(data);
    else
        spawner.Add(data, data->GrowAt);
}

Ref<FlowerController> FlowerManager::Spawn(Ref<FlowerData> data) {
    // Calls the base version, because the Despawn of this class would put the marker back into the
    // pool while the new flower is using it.
    ControllerRegistry::Despawn(data->InstanceID);
    auto ctrl = New<FlowerController>(data);
    Ctrls.Add(ctrl->ID(), ctrl);
    return ctrl;
}

void FlowerManager::Despawn(int flowerSlotNo) {
    // Must come before the base Despawn, because the marker's number is read from the controller.
    if (auto ctrl = Find(flowerSlotNo)) emptySlots.Push(ctrl->Data->FieldSlotNo);
    ControllerRegistry::Despawn(FlowerID(flowerSlotNo));
    if (auto waiting = spawner.Remove(FlowerID(flowerSlotNo))) emptySlots.Push(waiting->FieldSlotNo);
}

Ref<FlowerController> FlowerManager::Find(int flowerSlotNo) const { return Ctrls.GetOrNull(FlowerID(flowerSlotNo)); }

void FlowerManager::UnloadTown(bool switchTown) {
    spawner.Clear();
    ControllerRegistry::UnloadTown(switchTown);
    emptySlots.Clear();
}
