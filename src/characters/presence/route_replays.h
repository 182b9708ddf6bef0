// What each kind of route does to the character of the player who sent it.
#pragma once
#include "core/game/instance_id.h"
#include "engine/object/fn.h"
#include "protocol/record.h"

class CharacterBase;
class ModelHolder;

struct Replay {
    Ptr<CharacterBase> character;
    bool isSpawnAction; // he was at it before the player came: the character takes the pose without a walk
    Action<> finish;    // lets the next route begin; it may be called more than once
};

// Over: done at once, or passed over since it doesn't fit. UnderWay: `finish` will be called, however it ends.
enum class ReplayProgress { Over, UnderWay };
ReplayProgress BeginReplay(const Replay& replay, Ref<Record> route);

// A piece of furniture, a decoration or a facility. Null: it is not in the scene.
Ptr<ModelHolder> FindUsedProp(InstanceID id);
