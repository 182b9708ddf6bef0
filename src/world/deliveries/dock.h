#pragma once
#include "world/landmarks/watchful_prop.h"

// The pier where the raft moors. A tip above it tells that a box of the raft can be filled now: from the player's own
// stores, or in another's town, where help is asked for.
class Dock final : public WatchfulProp {
public:
    Ptr<SceneObject> broken, unbroken;

    static Ptr<Dock> OfTown(); // null: its ground has none
    void UpdateDockState(bool dockIsBroken);

    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
};
