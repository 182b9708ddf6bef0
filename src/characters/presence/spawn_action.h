// Describes what a player is doing, for the other players.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class CharacterBase;

// Describes what the character is doing, so that other players can show it. Returns null if it isn't anything that
// lasts. `syncID` is the ID of the character's latest action.
Ref<Orvo::SpawnAction> GetSpawnAction(Ptr<CharacterBase> character, int64_t syncID);
