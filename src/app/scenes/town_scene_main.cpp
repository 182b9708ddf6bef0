/*
 * Prepares GameManager's world before the base class hands the scene over, and calls SceneHelper
 * after GameManager has started.
 */
#include "app/scenes/town_scene_main.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "jobs/session/scene_helper.h"

COMPONENT(TownSceneMain, SceneMainBase)

void TownSceneMain::Awake() {
    GameManager->InitWorldScene();
    SceneMainBase::Awake();
}

void TownSceneMain::Start() {
    SceneMainBase::Start();
    SceneHelper::GetSceneTransition();
}
