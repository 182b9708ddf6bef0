#pragma once
#include "engine/object/component.h"

// Occupies the town's cells that its object's PropGrids covers, from two frames after it was enabled until it is
// disabled. The cells are also free while the player is indoors, because the town is hidden then.
class TraitPropFixture final : public Component {
public:
    void OnEnable() override { StartUnlessRunning(adding, AddOnEnable()); }
    void OnDisable() override;
    void AddToGrids();
    void RemoveFromGrids(); // does nothing if no cells are occupied

private:
    Routine AddOnEnable();
    Ptr<Running> adding;
    bool added = false;
};
