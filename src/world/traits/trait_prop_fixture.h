#pragma once
#include "engine/object/component.h"

// Occupies the town's cells that its object's PropGrids covers, from two frames after it was enabled until it is
// disabled. While the player is indoors the cells are free, too, because the town is hidden then.
class TraitPropFixture final : public Component {
public:
    void OnEnable() override { StartUnlessRunning(adding, AddOnEnable()); }
    void OnDisable() override;
    void AddToGrids();
    void RemoveFromGrids(); // does nothing if none are occupied

private:
    Routine AddOnEnable();
    Ptr<Running> adding;
    bool added = false;
};
