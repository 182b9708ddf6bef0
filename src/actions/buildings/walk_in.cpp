#include "actions/buildings/walk_in.h"
#include "characters/movement/spawn_points.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/character_state_travel.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "features/buildings/building_site.h"
#include "features/tutorials/cutscene_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/working/work_state_base.h"
#include "world/buildings/building_controller.h"
#include "world/buildings/building_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/scene/door.h"

void WalkIn(const InputTarget& building, Action<> goIn) {
    Ptr<PlayerCharacter> player = AvatarManager::Instance().GetPlayerCharacter();
    UIManager::Instance().DeselectObject();
    GameManager->Scene->CameraController->SetLookAtTarget(player->object); // the camera follows the player to the door
    auto openDoor = [=, id = building.ID(), tutorial = CutsceneManager::Instance().GetCurrentTutorial()] {
        auto& ui = UIManager::Instance();
        auto work = As<WorkStateBase>(ui.GetUIStateBase());
        // Going in would close what has opened on the way, such as a new level's screen or the catalogue. But a tutorial
        // that has sent the player in can only continue inside. One that has begun on the way continues outdoors.
        if (!ui.IsBasicState() && !work && !ui.IsTutorialMode()) return;
        if (ui.IsTutorialMode() && CutsceneManager::Instance().GetCurrentTutorial() != tutorial) return;
        if (BuildingSite::Of(id).IsUnfinished()) return;
        auto object = BuildingManager::Instance().Ctrls.GetOrNull(id)->GetSceneObject(); // may be a new object by now
        if (auto door = object->GetInChildren<Door>()) door->OpenTheDoor(nullptr);
        SoundManager::Instance().PlayOnTarget(0, "3D-Door-Open", /*volume=*/0.8f, /*loop=*/false, object);
        player->ChangeState(New<CharacterStateOpenDoor>());
        // The player may still be dragging the sickle. If the work didn't start now, the harvest would be undone.
        if (work) work->TryAllTargets();
        goIn();
    };
    player->MoveToTransform(
        SceneHelper::GetBuildingSpawnPoint(building.target), /*turnToBackward=*/true, openDoor, nullptr);
}
