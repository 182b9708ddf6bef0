#pragma once
#include "characters/base/character_base.h"

// The script of one tutorial.
class TutorialBase : public Obj { // TODO its steps
public:
    Ref<Blueprint::Tutorial> tutorialRef;
    // Where the player begins while it is due. Nothing: he comes by train.
    virtual std::optional<Pose> GetPlayerSpawnPointOnGameStart() const { return {}; }
};
