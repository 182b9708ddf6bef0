#pragma once
#include "app/scenes/scene_main_base.h"

// The scene of all towns. It begins empty, behind the curtain; Jobs::ConfigureTownJob builds a town in it.
class TownSceneMain final : public SceneMainBase {
public:
    void Awake() override;
    void Start() override;
};
