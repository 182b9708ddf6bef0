// Jobs for what the servers announce to all: a maintenance, and notices that run over the screen.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/list.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyMaintenanceChange(List<Ref<Orvo::MaintenanceChangeBase>> changes);
Routine ApplyMaintenance(); // warns of the one announced, and ends the game when it begins
Routine ApplyRealTimeNoticeChanges(List<Ref<Orvo::RealTimeNoticeChangeBase>> changes);
void SetRealTimeNoticeData(Ref<Orvo::RealTimeNotice> realTimeNotice); // unless it is meant for other clients
void ApplyRealTimeNotice();                                           // shows or hides it, now or when it is time
}
