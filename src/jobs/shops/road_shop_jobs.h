// Jobs that keep the stall at the road of the town on screen, and the paper with the adverts, in step with the server.
#pragma once
#include "engine/object/date_time.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// An offer for a place that is taken is passed over.
Routine ApplyRoadShopChange(List<Ref<Orvo::RoadShopChangeBase>> changes);
Routine ApplyNpcRoadShopChange(List<Ref<Orvo::NpcTownRoadShopChangeBase>> changes); // in the town of the NPCs

Routine ApplyMyRoadShopCanAdAt(DateTime canAdvertAt); // when the next offer can be advertised
Routine ApplyMyRoadShopAdState(int slotNo, Orvo::RoadShopItemAdvertState adState);
Routine ApplyRoadShopAdItems(Ref<Orvo::RoadShopAdvertPaper> advertPaper);
}
