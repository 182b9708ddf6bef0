#pragma once
#include "core/game/scene_type.h"
#include "engine/object/component.h"

// The scene in which the player waits for new assets.
class DownloadSceneMain final : public Component { // TODO
public:
    static SceneType& ComeFrom(); // the scene that was left for it
};
