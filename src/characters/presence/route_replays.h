// What each kind of route does to the character of the player who sent it.
#pragma once
#include "core/game/instance_id.h"
#include "engine/object/fn.h"
#include "protocol/record.h"

class CharacterBase;
class ModelHolder;

struct Replay {
    Ptr<CharacterBase> character;
    // True if the sender was already doing this. The character then takes the pose immediately.
    bool isSpawnAction;
    Action<> finish; // lets the next route start; can be called more than once
};

// Over: the route is done, or was skipped because it doesn't fit. UnderWay: `finish` is called when the route ends.
enum class ReplayProgress { Over, UnderWay };
ReplayProgress BeginReplay(const Replay& replay, Ref<Record> route);

// Finds a piece of furniture, a decoration or a facility. Returns null if it isn't in the scene.
Ptr<ModelHolder> FindProp(InstanceID id);
