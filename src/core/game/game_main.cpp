#include "core/game/game_main.h"
#include "core/jobs/job_helper.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"

COMPONENT(GameMain, Component)

void GameMain::Awake() {
    Component::Awake();
    RegisterManagers();
    Scene::Loaded().Subscribe(this, [](auto&) { JobHelper::Resume(); }); // paused while one scene gave way to another
}
