#pragma once
#include "world/landmarks/watchful_prop.h"

// The pier where the raft moors. A tip in the HUD shows that the player can fill one of the raft's boxes or accept
// help. In another player's town, it shows that the raft needs help.
class Dock final : public WatchfulProp {
public:
    Ptr<SceneObject> broken, unbroken;

    static Ptr<Dock> OfTown(); // null if the town has no dock
    void UpdateDockState(bool dockIsBroken);

    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
