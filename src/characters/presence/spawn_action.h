// What a player who arrives is told of the activity of one who is there.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class CharacterBase;
class CharacterNetSync;

Ref<Orvo::SpawnAction> GetSpawnAction(Ptr<CharacterBase> character, CharacterNetSync& sync); // null: nothing that lasts
