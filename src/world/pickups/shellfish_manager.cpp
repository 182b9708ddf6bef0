/*
 * Keeps each shellfish in one of three places: the spawner until it is due, Ctrls while it is
 * shown, and hiddens while hiding is on. It takes a marker in AddToFreeSlot and keeps it through
 * all three, until Despawn gives it back.
 */
#include "world/pickups/shellfish_manager.h"
#include "foundation/math/math_functions.h"
#include "state/production/wildlife_data.h"
#include <algorithm>

ShellfishManager::ShellfishManager() : spawner([](Ref<ShellfishData> data) { Instance().Spawn(data); }) {}

ShellfishManager::~ShellfishManager() = default;

bool ShellfishManager::AddToFreeSlot(Ref<ShellfishData> data) {
    // Frees the marker of an earlier entry with the same ID first, so that adding a shellfish
    // again doesn't use up a second marker.
    Despawn(data->InstanceID);
    int slot = emptySlots.Pop();
    if (slot == EmptySlots::None) return false;
    data->SetSlot(slot);
    if (data->State() == ShellfishData::ShellfishState::Normal)
        Spawn(data);
    else
        spawner.Add(data, data->CreatedAt);
    return true;
}

void ShellfishManager::Spawn(Ref<ShellfishData> data) {
    // A shellfish that becomes due while hiding is on ends up here too.
    if (isHiding)
        hiddens.push_back(data);
    else
        Ctrls.Add(data->InstanceID, New<ShellfishController>(data));
}

void ShellfishManager::Despawn(InstanceID id) {
    auto ctrl = Ctrls.GetOrNull(id);
    // Places that don't hold the ID give null, so an unknown ID frees no marker.
    for (auto& data : {ctrl ? ctrl->Data : nullptr, spawner.Remove(id), TakeHidden(id)})
        if (data) emptySlots.Push(data->SlotID);
    ControllerRegistry::Despawn(id);
}

std::vector<Ref<ShellfishController>> ShellfishManager::FindInRect(GridRect rect) const {
    std::vector<Ref<ShellfishController>> found;
    for (auto& [id, ctrl] : Ctrls)
        if (rect.IsInRectPos(MathFunctions::GetLogicPosByGridPos(ctrl->Data->GridPos))) found.push_back(ctrl);
    return found;
}

// ---- hiding

void ShellfishManager::HideAll() {
    isHiding = true;
    for (auto& [id, ctrl] : Ctrls) {
        hiddens.push_back(ctrl->Data);
        ctrl->DespawnPermanently();
    }
    Ctrls.Clear();
}

void ShellfishManager::UnhideAll() {
    // Must be reset before the loop, or Spawn would put each shellfish straight back into hiddens.
    isHiding = false;
    for (auto& data : std::exchange(hiddens, {})) Spawn(data);
}

Ref<ShellfishData> ShellfishManager::TakeHidden(InstanceID id) {
    auto hidden = std::ranges::find(hiddens, id, [](auto& data) { return data->InstanceID; });
    if (hidden == hiddens.end()) return nullptr;
    auto data = *hidden;
    hiddens.erase(hidden);
    return data;
}

void ShellfishManager::UnloadTown(bool switchTown) {
    spawner.Clear();
    hiddens.clear();
    isHiding = false;
    ControllerRegistry::UnloadTown(switchTown);
    emptySlots.Clear();
}
