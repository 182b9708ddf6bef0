#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

// A lot that the town's owner has not opened yet.
class SiteData final : public LockableBase {
public:
    explicit SiteData(Ref<Blueprint::FieldSlot> slot);

    int32_t SlotId;
    Ref<Blueprint::Site> SiteRef;
    ::GridPos GridPos; // the site manager takes it from the scene, and the direction too
    Blueprint::Direction Direction = {};
    bool ActiveObject = false;

    bool IsOpened() const; // as the town knows it; it may still be being cleared away
    void SetActiveObject(bool active) { ActiveObject = active; }
};
