// The jobs that take the player into a town, into its buildings and out of them.
#pragma once
#include "core/game/instance_id.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

struct WarpContext;

namespace Jobs {
enum class TownEntry { GameStart, Visit, AreaSwitch }; // the server sends no TownBag for an AreaSwitch

Routine ApplyMyData(Ref<Orvo::AvatarBag> avatarBag, int64_t homeTownID);
Routine ConfigureTownJob(int64_t townID, int32_t activeTownRefID, Ref<Orvo::TownBag> townBag, bool visitIndoor,
    Ref<WarpContext> warpCtx, TownEntry type);
Routine VisitBuildingJob(InstanceID buildingID, bool visitTown, Ref<WarpContext> warpCtx);
Routine VisitHouseJob(bool visitTown, Ref<WarpContext> warpCtx);
Routine LeaveBuildingJob(Ref<WarpContext> warpCtx);
Routine LeaveHouseJob(Ref<WarpContext> warpCtx);
}
