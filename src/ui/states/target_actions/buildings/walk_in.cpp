/*
 * Sends the player's character to a building's entry and, on arrival, opens the door and hands
 * over to the caller's `goIn`. WalkIn itself returns at once; the rest happens in the callback
 * given to MoveToTransform.
 */
#include "ui/states/target_actions/buildings/walk_in.h"
#include "characters/movement/spawn_points.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_travel.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/scene/door.h"

void WalkIn(Ptr<SceneObject> building, Action<> goIn) {
    Ptr<PlayerCharacter> player = AvatarManager::Instance().GetPlayerCharacter();
    UIManager::Instance().DeselectObject();
    GameManager->Scene->CameraController->SetLookAtTarget(player->object); // the way may be long
    // Captures by value, because it runs after WalkIn has returned and its locals are gone.
    auto openDoor = [=] {
        // A building without a Door still gets the sound, the pose and `goIn`.
        if (auto door = building->GetInChildren<Door>()) door->OpenTheDoor(nullptr);
        SoundManager::Instance().PlayOnTarget(0, "3D-Door-Open", /*volume=*/0.8f, /*loop=*/false, building);
        player->ChangeState(New<CharacterStateOpenDoor>());
        goIn();
    };
    player->MoveToTransform(SceneHelper::GetBuildingSpawnPoint(building), /*turnToBackward=*/true, openDoor, nullptr);
}
