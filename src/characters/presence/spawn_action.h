// What a player who arrives is told of the activity of one who is there.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class CharacterBase;

// Null: nothing that lasts. syncID: of his last action, which this one is.
Ref<Orvo::SpawnAction> GetSpawnAction(Ptr<CharacterBase> character, int64_t syncID);
