#include "app/scenes/avatar_scene_main.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"

COMPONENT(AvatarSceneMain, SceneMainBase, (), (BackToFrontmenu))

void AvatarSceneMain::Awake() {
    SceneMainBase::Awake();
    SoundManager::Instance().PlayBgmAndAmbienceSound();
}

void AvatarSceneMain::Start() {
    SceneMainBase::Start();
    AnnounceScene();
}

void AvatarSceneMain::BackToFrontmenu() { GameManager->LoadLevel("FrontendMenu"); }
