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
    ::GridPos GridPos; // the site manager reads this and Direction from the scene
    Blueprint::Direction Direction = {};
    bool ActiveObject = false;

    bool IsOpened() const; // already true while the lot is still being cleared
    void SetActiveObject(bool active) { ActiveObject = active; }
};
