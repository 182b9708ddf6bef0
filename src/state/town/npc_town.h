// The one town that belongs to no player. What stands in it comes from a preset, which lists its things by kind:
//   {"Key": "Farm", "Objects": [{"Id": 1, "Ref": 1009, "Pos": {"X": -36, "Y": 14}, "SubData": 20101}]}
// SubData is a plot's crop, a factory's product, a piece of furniture's height, or the Id of an animal's ranch.
#pragma once
#include "protocol/names.h"

namespace DataHelper {
// Completes what the server has sent: each kind of the preset takes the place of the bag's, and furnishings are added
// to its house. Throws, with the bag unchanged, when the preset can't be read.
void GetNpcTown(Ref<Orvo::TownBag> townBag);
void GetNpcTown(Ref<Orvo::TownBag> townBag, const CData::NpcTownData& preset);
}
