#pragma once
#include "app/scenes/scene_main_base.h"

// The scene for all towns. It starts empty, behind the loading screen; Jobs::ConfigureTownJob builds a town in it.
class TownSceneMain final : public SceneMainBase {
public:
    void Awake() override;
    void Start() override;
};
