#pragma once
#include "core/game/instance_id.h"
#include "engine/object/obj.h"
#include "protocol/names.h"

class UISceneTransition;
struct WarpContext;

// Takes the player from scene to scene, and out of the game. A curtain hides the screen while jobs build the new scene.
// Within a town, calls are ignored while another change is in progress.
namespace SceneHelper {
void LeaveTown(int64_t townID, bool tryVisitHouse);           // goes to another town, or into the house there
void LeaveTown(int64_t townID, int32_t townRefID);            // goes to the given area of a town
void SwitchTown(int32_t townRefID, Ref<WarpContext> warpCtx); // goes to another area of the town on screen
bool VisitHouse(Ref<WarpContext> warpCtx);
bool VisitBuilding(InstanceID buildingID, Ref<WarpContext> warpCtx); // enters a shop, aquarium, beauty or craft shop
void LeaveBuilding(Ref<WarpContext> warpCtx);
void RollbackLoadingScreen(); // call this if a visit has failed: raises the curtain over the same town

void BackToFrontendMenu();
void LoadDownloadScene();
void LoadAvatarScene();
void LoadPrologueScene();

Ptr<UISceneTransition> GetSceneTransition(); // creates the transition if there is none
Ptr<UISceneTransition> FindSceneTransition();
void SwitchToSceneTransition(); // lowers the curtain immediately

void SaveWhereabouts(WarpContext& context); // saves where the player's character is
template<class T> Ref<T> GetCurrentWarpContext() {
    auto context = New<T>();
    SaveWhereabouts(*context);
    return context;
}
}
