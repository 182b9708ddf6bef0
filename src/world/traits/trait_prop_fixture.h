#pragma once
#include "engine/object/component.h"

// Takes the town's cells under the PropGrids beside it while it is on, from two frames after it came on. That the town
// is hidden while the player is indoors frees them too.
class TraitPropFixture final : public Component {
public:
    void OnEnable() override { StartOnce(adding, AddOnEnable()); }
    void OnDisable() override;
    void AddToGrids();
    void RemoveFromGrids(); // does nothing when it has taken none

private:
    Routine AddOnEnable();
    Ptr<Running> adding;
    bool added = false;
};
