#include "ui/states/guidance/short_cut_helper.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

namespace ShortCutHelper {
bool Stuff(int stuffRefID, bool onlyTest) { // TODO fields, trees, ranches and factories
    if (!onlyTest) NotBuilt(Format("the way to goods {0}", stuffRefID));
    return false;
}

bool UiMultiTown(int townRefID, bool onlyTest) {
    if (!onlyTest) NotBuilt(Format("the way to town {0}", townRefID));
    return false;
}

void Npc(int npcID) { NotBuilt(Format("the way to NPC {0}", npcID)); }

void ShowArrowAtWarp(int) { NotBuilt("the way out"); }
}
