/*
 * Sends the events that surround a scene change and places the player in the new scene. The
 * constructor copies the scene data, so later events can still describe the old scene after the
 * shared data has moved on. The caller therefore creates the object first, sends the first event,
 * updates the shared data, and then sends the remaining ones.
 */
#include "jobs/session/scene_change.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/warp_context.h"

SceneChange::SceneChange(std::string jobName)
    : jobName(std::move(jobName)), before(*DataManager::Instance().GetWorldScene()) {}

void SceneChange::SendBeforeChanging() const {
    GameManager->OnSceneEvent(
        E_WORLD_EVENT::SCENE_BEFORE_CHANGING, LogOf("SCENE_BEFORE_CHANGING"), New<WorldSceneData>(before));
}

// Whether the scene is outdoors is read at the time of the call, so DataManager must already
// describe the new scene by then. The arguments still carry the old one.
Ref<Obj> SceneChange::NewEventArgs() const {
    if (DataManager::Instance().IsOutdoor()) return New<OutdoorSceneChangedEventArgs>(before);
    return New<IndoorSceneChangedEventArgs>(before);
}

void SceneChange::SendPreparing() const {
    GameManager->OnSceneEvent(E_WORLD_EVENT::SCENE_PREPARING, LogOf("SCENE_PREPARING"), NewEventArgs());
}

void SceneChange::SendChanged() const {
    GameManager->OnSceneEvent(E_WORLD_EVENT::SCENE_CHANGED, LogOf("SCENE_CHANGED"), NewEventArgs());
}

void SceneChange::SetTownConfigured() const {
    EventLogManager::Instance().SetSceneData(EventKeys::SceneEvent, LogOf("TOWN_CONFIGURED"));
    GameManager->SetTownConfigured();
}

void SceneChange::PlaceAvatar(Ref<WarpContext> warpCtx) {
    auto& me = *DataManager::Instance().MyAvatar;
    auto& here = *DataManager::Instance().GetWorldScene();
    // Town, area and interior must all match. With the same town but area 2 instead of 1, the
    // saved position is not used. Without a context, the usual arrival point applies.
    bool wasHere = warpCtx && warpCtx->preScene.TownID == here.TownID &&
                   warpCtx->preScene.TownRefID == here.TownRefID && warpCtx->preScene.InteriorID == here.InteriorID;
    if (!wasHere) return me.Reposition(/*positionAsFollower=*/false, /*positionChanged=*/false, here.InteriorID, {});
    me.Position = warpCtx->prePos;
    me.PositionChanged = true;
}

// False as well while the player has no character.
bool SceneChange::IsPlayerRiding() {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    return player && player->onRiding;
}

void SceneChange::UnloadAssetsIfConfigured() {
    // Settings below 1 turn this off.
    if (GameConfig::CurrentSetting->UnloadUnusedAssetsMode >= 1)
        GameManager->UnloadUnusedAssets(/*forced=*/true, /*emptyPool=*/false);
}
