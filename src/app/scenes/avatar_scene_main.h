#pragma once
#include "app/scenes/scene_main_base.h"

// The scene in which a new player makes an avatar.
// TODO the environment, the camera's preset, turning the avatar by touch
class AvatarSceneMain final : public SceneMainBase {
public:
    void Awake() override;
    void Start() override;
    void BackToFrontmenu();
};
