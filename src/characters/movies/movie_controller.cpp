/*
 * Plays a cutscene from the settings of its child objects. Awake gathers them into a list, and
 * PlayMovies, started by Update or PlayByName, waits for the UI, runs the steps in order and then
 * restores the camera. PlayMovie does the camera and player steps itself and leaves NPC steps to
 * PlayNpcStep. The flag `holdsTheUI` records whether this cutscene turned on cinematic mode, so
 * that whichever end comes first, the normal one or being disabled, turns it off once.
 */
#include "characters/movies/movie_controller.h"
#include "characters/agents/target_base.h"
#include "characters/base/character_helper.h"
#include "characters/movies/movie_steps.h"
#include "characters/players/player_character.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"
#include <algorithm>

COMPONENT(MovieStep, Component, (action, npcRefID, value, emotion, face))
COMPONENT(MovieController, Component, (playNow, multiPlay))

void MovieController::Awake() {
    for (auto& step : object->GetAllInChildren<MovieStep>()) {
        // Copies only the MovieSetting part of the component. The position is filled in
        // separately, because it belongs to the step's object.
        movies.push_back(*step);
        movies.back().position = step->object->position;
    }
}

void MovieController::Start() { GameManager->Scene->AttachMovie(object); }

void MovieController::Update() {
    // Resets the flag while reading it, so that one request starts the cutscene once and not on
    // every frame.
    if (std::exchange(playNow, false)) StartRoutine(PlayMovies());
}

Ptr<SceneObject> MovieController::PlayByName(const std::string& name, bool multiPlay, Action<> onFinish) {
    if (!GameManager->SceneMain || !ResourceHelper::Contains(E_BUNDLE_TYPE::GameData, -1, "Movie/" + name))
        return nullptr;
    auto movie = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::GameData, "Movie/" + name, nullptr);
    GameManager->Scene->AttachMovie(movie);
    auto controller = movie->Get<MovieController>();
    controller->multiPlay = multiPlay;
    // Both `multiPlay` and this callback are set before the routine starts, because PlayMovies
    // reads them. The cutscene's object is destroyed first, and the caller's action is queued
    // after it.
    controller->onFinish = GOAction<>::New(movie)->OnLive([movie, onFinish] {
        Destroy(movie);
        JobHelper::PushUI(/*viaJob=*/true, onFinish);
    });
    controller->StartRoutine(controller->PlayMovies());
    return movie;
}

// With `multiPlay`, only the basic UI state is awaited; otherwise tutorials and other cutscenes
// must be over as well.
Routine MovieController::PlayMovies() {
    auto& ui = UIManager::Instance();
    while (!ui.IsBasicState() || (!multiPlay && (ui.IsTutorialMode() || ui.IsCinematicMode()))) YIELD();
    // Remembered separately from `multiPlay`, so that only a cutscene that took cinematic mode
    // gives it back.
    holdsTheUI = !multiPlay;
    if (holdsTheUI) ui.SetCinematicMode(true);

    for (const MovieSetting& step : movies)
        // Each step has its own routine, so that the cutscene continues if the step fails.
        for (auto running = StartRoutine(PlayMovie(step)); running;) YIELD();

    // Steps may have changed the camera's settings and zoom speed, so both are put back for normal
    // play.
    GameManager->Scene->GetPlayerCamera()->ApplyPresetAgain();
    GameManager->Scene->CameraController->zoomMoveSpeed = 1;
    // This action may destroy the cutscene, as the one from PlayByName does. Leaving cinematic
    // mode both here and in OnDisable does no harm, since the flag is cleared the first time.
    if (onFinish) Guard("movie's end", [&] { onFinish->Do(); });
    LeaveCinematicMode();
}

// Covers a cutscene that is disabled halfway, which would otherwise leave the UI in cinematic
// mode.
void MovieController::OnDisable() {
    if (!UIRoot::All().empty()) LeaveCinematicMode(); // empty: the UI was destroyed first
}

void MovieController::LeaveCinematicMode() {
    if (std::exchange(holdsTheUI, false)) UIManager::Instance().SetCinematicMode(false);
}

// The exception ends only the step that asked for the number, since PlayMovies gives each step its
// own routine.
float MovieSteps::ValueAsNumber(const MovieSetting& step) {
    float number = 0;
    if (!Parse(step.value, number))
        throw std::runtime_error(Name(step.action) + ": '" + step.value + "' isn't a number");
    return number;
}

// Lists the actions that are skipped silently without a value. Some others give an empty value a
// meaning: Npc_MoveTo runs, and Camera_SetPositionAndZoom keeps the zoom.
static bool LacksItsValue(const MovieSetting& step) {
    using enum E_MOVIE_ACTION;
    constexpr std::array needOne{Camera_Zoom, Camera_Angle, TalkAndWait, SpeakAndWait, Speak, Wait_ForSecond,
        Camera_Speed, Camera_Shake, Effect_Load, Effect_Unload, Npc_Enter_Building, Camera_ZoomSpeed, Camera_LookUp};
    return step.value.empty() && std::ranges::count(needOne, step.action) > 0;
}

Routine MovieController::PlayMovie(MovieSetting step) {
    using enum E_MOVIE_ACTION;
    using MovieSteps::ValueAsNumber;
    if (LacksItsValue(step)) co_return;
    auto camera = GameManager->Scene->CameraController;
    auto player = PlayerHelper::GetPlayer();
    auto place = New<Reactive::TargetPos>(step.position.x, step.position.z);

    switch (step.action) {
    // Only starts the movement. The next step begins at once unless it is Wait_PlayerArrive.
    case Player_MoveTo: PlayerHelper::MoveTo(/*run=*/true, place); break;
    case Player_SetPosition: PlayerHelper::WarpTo(place); break;
    case Player_Emotion:
        CharacterHelper::ExpressEmotion(player, step.emotion, step.face, /*lookAtCamera=*/false);
        break;
    case Player_LookCamera: player->FaceCamera(); break;
    case Player_Enter_Building_AndWait: YIELD(MovieSteps::PlayerVisitBuilding(step)); break;
    case Wait_PlayerArrive: YIELD(PlayerHelper::WaitUntilArrive()); break;
    case Move_Outdoor: YIELD(MovieSteps::MoveOutdoor()); break;

    case Camera_Player: camera->SetLookAtTarget(player->object); break;
    case Camera_LookAt: camera->SetLookAtGround(step.position); break;
    case Camera_Zoom: camera->SetZoomRate(ValueAsNumber(step)); break;
    case Camera_Angle: camera->SetYaw(ValueAsNumber(step)); break;
    case Camera_Speed: camera->currentSetting.speed = {.enable = true, .value = ValueAsNumber(step)}; break;
    case Camera_ZoomSpeed: camera->zoomMoveSpeed = ValueAsNumber(step); break;
    case Camera_LookUp: camera->currentSetting.lookUp.value = ValueAsNumber(step); break;
    case Camera_SetPositionAndZoom: MovieSteps::SetCameraPositionAndZoom(step); break;
    case Camera_Shake: MovieSteps::ShakeCamera(step); break;

    case Effect_Load: MovieSteps::SpawnEffect(step); break;
    case Effect_Unload: MovieSteps::RemoveEffect(step); break;
    case ShopOpen: YIELD(MovieSteps::OpenShop(step)); break;
    case Wait_ForSecond: YIELD(WaitForSeconds(ValueAsNumber(step))); break;
    case Touch_Guide: break;
    // Everything without a case above is treated as a step of an NPC, including actions added
    // later.
    default: YIELD(MovieSteps::PlayNpcStep(step));
    }
}
