// Jobs for announcements to all players: maintenance, and notices shown for a few seconds.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/list.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyMaintenanceChange(List<Ref<Orvo::MaintenanceChangeBase>> changes);
Routine ApplyMaintenance(); // warns of the next maintenance and ends the game when it begins
Routine ApplyRealTimeNoticeChanges(List<Ref<Orvo::RealTimeNoticeChangeBase>> changes);
void SetRealTimeNoticeData(Ref<Orvo::RealTimeNotice> realTimeNotice); // stores null if it is meant for other clients
void ApplyRealTimeNotice();                                           // shows or hides the notice now or when it starts
}
