/*
 * Owns the controllers of the game's objects and keeps them in step with the town. A gem that
 * isn't due waits in gemSpawner, which calls SpawnGem later; from then on its controller is in
 * Gems under its InstanceID. Coming back outdoors resets what is there, and unloading the town
 * removes everything, including the waiting gems.
 */
#include "world/lemur_game/lemur_game_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/games/lemur_gem_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/lemur_game/clover_controller.h"
#include "world/lemur_game/lemur_gem_controller.h"
#include "world/lemur_game/lemur_play_controller.h"

LemurGameManager::LemurGameManager() : gemSpawner([](Ref<LemurGemData> due) { Instance().SpawnGem(due); }) {
    auto resets = WorldEventManager::Instance().OnResetPhysicsOutdoorsAsObservable();
    resets.Subscribe(this, [this](auto) { ResetPhysics(); });
}

LemurGameManager::~LemurGameManager() = default;

void LemurGameManager::SpawnClover(GridPos cell) {
    if (!Clover) Clover = New<CloverController>(cell);
}

void LemurGameManager::DespawnClover() {
    // The member is already null while Despawn runs, so nothing called from there finds a clover
    // that is going away.
    if (auto clover = std::exchange(Clover, nullptr)) clover->Despawn();
}

void LemurGameManager::SpawnLemur() {
    LemurPlay = New<LemurPlayController>();
    LemurPlay->Spawn();
}

void LemurGameManager::DespawnLemur() {
    if (auto lemur = std::exchange(LemurPlay, nullptr)) lemur->Despawn();
}

void LemurGameManager::AddGem(Ref<LemurGemData> data) {
    // A gem due exactly now isn't queued but appears at once.
    if (data->SpawnAt > ServerClock->Now())
        gemSpawner.Add(data, data->SpawnAt);
    else
        SpawnGem(data);
}

void LemurGameManager::SpawnGem(Ref<LemurGemData> data) {
    // An older gem with this ID goes first, even if the new one has too little time left to
    // appear. Otherwise its controller would be replaced in the map without Despawn.
    DespawnGem(data->InstanceID);
    if (data->HasEnoughTimeToSpawn()) Gems[data->InstanceID] = New<LemurGemController>(data);
}

void LemurGameManager::DespawnGem(InstanceID id) {
    // The entry leaves the map before Despawn, and the extracted node keeps the controller alive
    // until the call is over.
    if (auto entry = Gems.extract(id)) entry.mapped()->Despawn();
}

void LemurGameManager::RemoveAllGems() {
    // The queue is emptied too, or its gems would still appear later.
    gemSpawner.Clear();
    while (!Gems.empty()) DespawnGem(Gems.begin()->first);
}

void LemurGameManager::ResetPhysics() { // called when the player has come back outdoors
    if (LemurPlay && DataManager::Instance().Town->LemurGame->State.Get() == LemurGameState::Ready)
        LemurPlay->JumpAndDance();
    if (Clover) Clover->ResetPhysics();
    // Loops over a copy, because DespawnGem erases from Gems and would invalidate the loop's
    // iterator.
    for (auto& [id, gem] : std::map(Gems)) {
        if (gem->IsAlive())
            gem->ResetPhysics();
        else
            DespawnGem(id);
    }
}

void LemurGameManager::UnloadTown(bool /*switchTown*/) {
    if (auto town = DataManager::Instance().Town) {
        town->LemurGame->CancelSubscriptions();
        town->LemurGame->Gems.clear(); // the gems are placed again if the player comes back during the game
    }
    WidgetManager::Instance().Hide(LemurGameHUDWidget::Id); // the widget waits for a result that won't arrive now
    DespawnClover();
    DespawnLemur();
    RemoveAllGems();
}
