#pragma once
#include "core/game/manager_base.h"
#include "engine/object/scene_object.h"
#include "engine/rx/value.h"

enum class TipIconType { AquariumFishFeed = 15 };

// The marks in the town that point the player at something to do.
class TipIconManager final : public ManagerBase<TipIconManager> { // TODO the marks
public:
    Value<bool> DirtySiteOpen; // whether a site can be opened is to be looked at again

    void Show(TipIconType, Ptr<SceneObject> /*target*/) {}
    void Hide(TipIconType) {}
};
