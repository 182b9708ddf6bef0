#pragma once
#include "core/game/instance_id.h"
#include "engine/object/component.h"
#include "engine/rx/value.h"

// Says what a scene object represents. It is read when the object is touched, targeted or talked to.
struct Identity final : Component {
    InstanceID ID() const { return instanceID; }
    void Set(InstanceID id, int32_t ref);
    void Set(const Value<InstanceID>& id, int32_t ref); // keeps the ID up to date, because the server may change it
    std::string GetUIName() const;                      // the name that dialogs show for the speaker

    int32_t refID = 0; // usually the ID of the object's table row; 0: none
    std::string objectTag;

private:
    InstanceID instanceID;
    Single following;
};
