#include "app/scenes/town_scene_main.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "features/main_hud/welcome_widget.h"
#include "jobs/session/scene_helper.h"
#include "ui/framework/widget_manager.h"

COMPONENT(TownSceneMain, SceneMainBase)

void TownSceneMain::Awake() {
    GameManager->InitWorldScene();
    SceneMainBase::Awake();
}

void TownSceneMain::Start() {
    SceneMainBase::Start();
    SceneHelper::GetSceneTransition();
    // TODO the UI's normal state shows the HUD, and the player walks about in place of being greeted
    WorldEventManager::Instance().OnTownConfiguredAsObservable().Subscribe(this, [](Unit) {
        WidgetManager::Instance().Show("Main HUD");
        WidgetManager::Instance().Show<WelcomeWidget>();
    });
}
