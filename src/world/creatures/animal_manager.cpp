/*
 * Sorts wild animals by whether they may appear yet, and keeps track of the map slots they occupy.
 * Add sends an animal to the locked list, to the timed spawner or straight to OnSpawnDue, which
 * the spawner also calls once the time has come. OnSpawnDue puts the animal in the scene through
 * Spawn, or in the hidden list while the lemur game is open. A slot is taken in AddToFreeSlot and
 * given back by Despawn, or by HideAll for an animal that was leaving.
 */
#include "world/creatures/animal_manager.h"
#include "core/events/world_event_manager.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "state/town/resident_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/creatures/animal_controller.h"
#include <algorithm>

AnimalManager::AnimalManager() : spawner([](Ref<AnimalData> data) { Instance().OnSpawnDue(data); }) {
    auto& events = WorldEventManager::Instance();
    events.OnLevelUpAsObservable().Subscribe(this, [this](int32_t) { OnLevelUp(); });
    events.OnScenePrepareAsObservable().Subscribe(this, [this](auto&) {
        for (auto& [id, ctrl] : Ctrls) ctrl->ResetPhysics();
    });
}

AnimalManager::~AnimalManager() = default;

// ---- adding

bool AnimalManager::AddToFreeSlot(Ref<AnimalData> data) {
    data->SetSlot(PopEmptySlot());
    // A slot number of 0 or less means that no slot was free, so the animal is not put in any
    // list.
    if (data->SlotID <= 0) return false;
    Add(data);
    return true;
}

void AnimalManager::Add(Ref<AnimalData> data) {
    // An animal in the Normal state skips both the level check and the timer.
    if (data->State() == AnimalData::AnimalState::Normal)
        OnSpawnDue(data);
    else if (data->AnimalRef->LevLimit > DataManager::Instance().Resident->Level)
        locked.push_back(data);
    else
        spawner.Add(data, data->CreatedAt);
}

void AnimalManager::OnSpawnDue(Ref<AnimalData> data) {
    if (UIManager::Instance().GetCurrentState() == UIState::LemurGame)
        hiddens.push_back(data);
    else
        Spawn(data);
}

void AnimalManager::OnLevelUp() {
    // The list is emptied before the loop because Add may push an animal back into it. At level
    // 11, an animal with LevLimit 12 returns to the list, while one with LevLimit 11 goes on to
    // the spawner.
    for (auto& data : std::exchange(locked, {})) Add(data);
}

Ref<AnimalController> AnimalManager::Spawn(Ref<AnimalData> data) {
    if (auto earlier = At(Ctrls, data->InstanceID)) earlier->Despawn();
    auto ctrl = New<AnimalController>(data);
    Ctrls[ctrl->ID()] = ctrl;
    return ctrl;
}

// ---- removing

// Removes the animal from the list and returns it. Returns null if it isn't there.
static Ref<AnimalData> TakeFrom(std::vector<Ref<AnimalData>>& waiting, InstanceID id) {
    auto found = std::ranges::find(waiting, id, [](auto& data) { return data->InstanceID; });
    if (found == waiting.end()) return nullptr;
    auto data = *found;
    waiting.erase(found);
    return data;
}

void AnimalManager::Despawn(InstanceID id) {
    auto ctrl = At(Ctrls, id);
    // All four places are searched before the loop body first runs, so the animal also leaves the
    // waiting lists if it has a controller.
    for (auto& data : {ctrl ? ctrl->Data : nullptr, spawner.Remove(id), TakeFrom(locked, id), TakeFrom(hiddens, id)})
        if (data) emptySlots.Push(data->SlotID);
    if (!ctrl) return;
    ctrl->Despawn();
    Ctrls.erase(id);
}

void AnimalManager::HideAll() {
    for (auto& [id, ctrl] : std::exchange(Ctrls, {})) {
        // An animal that is already leaving won't be brought back by UnhideAll, so it gives up its
        // slot here.
        if (ctrl->IsLeaving())
            emptySlots.Push(ctrl->Data->SlotID);
        else
            hiddens.push_back(ctrl->Data);
        ctrl->Despawn();
    }
}

void AnimalManager::UnhideAll() {
    // Calls Spawn directly, since OnSpawnDue would hide the animals again if the UI were still in
    // the lemur game.
    for (auto& data : std::exchange(hiddens, {})) Spawn(data);
}

void AnimalManager::UnloadTown(bool) {
    spawner.Clear();
    locked.clear();
    hiddens.clear();
    for (auto& [id, ctrl] : std::exchange(Ctrls, {})) ctrl->Despawn();
}

// ---- searches

Ptr<SceneObject> AnimalManager::FindByRefID(int32_t animalRefID) const {
    for (auto& [id, ctrl] : Ctrls)
        if (ctrl->Data->AnimalRef->ID == animalRefID) return ctrl->GetSceneObject();
    return nullptr;
}

Ref<AnimalController> AnimalManager::GetAnimalController() const {
    return Ctrls.empty() ? nullptr : Ctrls.begin()->second;
}
