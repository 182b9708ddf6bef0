#pragma once
#include "core/game/instance_id.h"
#include "engine/object/component.h"
#include "engine/rx/value.h"

// Tells what a scene object stands for, to whoever touches it, aims at it or talks to it.
struct Identity final : Component {
    InstanceID ID() const { return instanceID; }
    void Set(InstanceID id, int32_t ref);
    void Set(const Value<InstanceID>& id, int32_t ref); // follows it: the server may give the object another number
    std::string GetUIName() const;                      // of a speaker in a dialog

    int32_t refID = 0; // its row in the game's data; 0: none
    std::string objectTag;

private:
    InstanceID instanceID;
    Single following;
};
