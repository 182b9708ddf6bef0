#pragma once
#include "world/pickups/left_things.h"
#include "world/pickups/letter_controller.h"

// The letters that lie in the town, of players and of advertisers.
class LetterManager final : public ManagerBase<LetterManager, LeftThings<LetterController>> { // TODO the adverts
public:
    bool HasAds() const { return false; }
    void DestroyAllAds() {}
};
