#pragma once
#include "core/game/instance_id.h"
#include <map>

struct MovingProp final : Obj {
    MovingProp(InstanceID id, int32_t townRef, int32_t refID) : InstanceId(id), TownRef(townRef), RefID(refID) {}
    const InstanceID InstanceId;
    const int32_t TownRef, RefID;
};

// The objects that the player marked for moving to another area of the town.
struct MovingPropData final : Obj {
    std::map<InstanceID, Ref<MovingProp>> Infos;

    void InsertMovingData(InstanceID id, int32_t townRef, int32_t refID) { // keeps an existing entry
        Infos.try_emplace(id, New<MovingProp>(id, townRef, refID));
    }
    void RemoveMovingData(InstanceID id) { Infos.erase(id); }
    Ref<MovingProp> FindMovingPropInfo(InstanceID id) const { return At(Infos, id); } // null: there is none
};
