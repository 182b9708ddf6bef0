#pragma once
#include "core/game/instance_id.h"
#include "engine/object/obj.h"
#include "protocol/names.h"

class UISceneTransition;
struct WarpContext;

// Takes the player from place to place, and out of the game. A change begins only when none is under way: the curtain
// falls, and the jobs that follow build the new place behind it.
namespace SceneHelper {
void LeaveTown(int64_t townID, bool tryVisitHouse);           // for another player's town, or into the house there
void LeaveTown(int64_t townID, int32_t townRefID);            // for another area of the player's own
void SwitchTown(int32_t townRefID, Ref<WarpContext> warpCtx); // another area of the town on screen
bool VisitHouse(Ref<WarpContext> warpCtx);
bool VisitBuilding(InstanceID buildingID, Ref<WarpContext> warpCtx); // a shop, aquarium, beauty or craft shop
void LeaveBuilding(Ref<WarpContext> warpCtx);
void RollbackLoadingScreen(); // the journey has failed: the curtain rises over the same town

void BackToFrontendMenu();
void LoadDownloadScene();
void LoadAvatarScene();
void LoadPrologueScene();

Ptr<UISceneTransition> GetSceneTransition(); // made when there is none
Ptr<UISceneTransition> FindSceneTransition();
void SwitchToSceneTransition(); // the curtain is down at once

void SaveWhereabouts(WarpContext& into); // of the player's character
template<class T> Ref<T> GetCurrentWarpContext() {
    auto context = New<T>();
    SaveWhereabouts(*context);
    return context;
}
}
