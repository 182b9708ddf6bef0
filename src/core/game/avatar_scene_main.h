#pragma once
#include "core/game/scene_main_base.h"

// The scene in which a new player makes an avatar.
class AvatarSceneMain final
    : public SceneMainBase { // TODO the environment, the camera's preset, turning the avatar by touch
public:
    void Awake() override;
    void Start() override;
    void BackToFrontmenu();
};
