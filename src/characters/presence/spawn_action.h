// Describes what a player is doing, for the players who arrive later.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class CharacterBase;

// Returns null if the character isn't doing anything that lasts. `syncID` is the ID of its latest action, which is the
// one described.
Ref<Orvo::SpawnAction> GetSpawnAction(Ptr<CharacterBase> character, int64_t syncID);
