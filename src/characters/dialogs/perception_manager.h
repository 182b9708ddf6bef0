#pragma once
#include "core/game/manager_base.h"
#include <vector>

class CharacterBase;

// Knows which characters are near the player. It checks this once per second, but not while the player is riding.
class PerceptionManager final : public ManagerBase<PerceptionManager>, public IUpdatable {
public:
    // Returns the other players first, then NPCs. Some may have been destroyed since the last check.
    const std::vector<Ptr<CharacterBase>>& PeripheralCharacters() const { return periCharacters; }
    void Update() override;

private:
    std::vector<Ptr<CharacterBase>> periCharacters;
    double lastScanTime = 0;
};
