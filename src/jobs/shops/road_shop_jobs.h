// Jobs that keep the road shop of the town on screen, and the newspaper with the adverts, in sync with the server.
#pragma once
#include "engine/object/date_time.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Ignores a new offer if its slot is already taken.
Routine ApplyRoadShopChange(List<Ref<Orvo::RoadShopChangeBase>> changes);
Routine ApplyNpcRoadShopChange(List<Ref<Orvo::NpcTownRoadShopChangeBase>> changes); // for the shop in the NPCs' town

Routine ApplyMyRoadShopCanAdAt(DateTime canAdvertAt); // sets when the next offer can be advertised
Routine ApplyMyRoadShopAdState(int slotNo, Orvo::RoadShopItemAdvertState adState);
Routine ApplyRoadShopAdItems(Ref<Orvo::RoadShopAdvertPaper> advertPaper);
}
