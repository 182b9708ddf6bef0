#pragma once
#include "core/game/manager_base.h"

// The letters that lie in the town, of players and of advertisers.
class LetterManager final : public ManagerBase<LetterManager> { // TODO the letters
public:
    bool HasAds() const { return false; }
    void DestroyAllAds() {}
};
