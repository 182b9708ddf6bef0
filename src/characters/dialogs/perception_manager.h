#pragma once
#include "core/game/manager_base.h"
#include <vector>

class CharacterBase;

// Knows who is near the player. It looks once a second, but not while the player rides.
class PerceptionManager final : public ManagerBase<PerceptionManager>, public IUpdatable {
public:
    // Other players first, then NPCs. Some may have gone since the last look.
    const std::vector<Ptr<CharacterBase>>& PeripheralCharacters() const { return periCharacters; }
    void Update() override;

private:
    std::vector<Ptr<CharacterBase>> periCharacters;
    double lastScanTime = 0;
};
