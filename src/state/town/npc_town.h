// The only town that doesn't belong to a player. Its contents come from a preset, which lists the objects by kind:
//   {"Key": "Farm", "Objects": [{"Id": 1, "Ref": 1009, "Pos": {"X": -36, "Y": 14}, "SubData": 20101}]}
// SubData is a plot's crop, a factory's product, the height of a piece of furniture, or the Id of an animal's ranch.
#pragma once
#include "protocol/names.h"

namespace DataHelper {
// Puts the preset's objects into the TownBag from the server. They replace all objects of the same kind, except that
// furnishings are added to the bag's house. Throws, and leaves the bag unchanged, if the preset can't be read.
void GetNpcTown(Ref<Orvo::TownBag> townBag);
void GetNpcTown(Ref<Orvo::TownBag> townBag, const CData::NpcTownData& preset);
}
