/*
 * Passes the engine's callbacks for a scene on to GameManager. FrontendSceneMain and TownSceneMain
 * override Awake and Start, and call these versions from there so that GameManager still hears of
 * them.
 */
#include "app/scenes/scene_main_base.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"

COMPONENT(SceneMainBase, Component)

void SceneMainBase::Awake() { GameManager->Awake(this); }

void SceneMainBase::Start() { GameManager->Start(); }

void SceneMainBase::Update() { GameManager->Update(); }

void SceneMainBase::OnApplicationFocus(bool focus) { GameManager->OnApplicationFocus(focus); }

void SceneMainBase::OnApplicationPause(bool pause) { GameManager->OnApplicationPause(pause); }

void SceneMainBase::OnApplicationQuit() { GameManager->OnApplicationQuit(); }

void SceneMainBase::SendSceneChanged() {
    // The event carries whatever scene GameManager holds as current at this moment.
    Ref<Obj> args = New<SceneChangedEventArgs>(GameManager->CurrentScene);
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::SCENE_CHANGED, {args});
}
