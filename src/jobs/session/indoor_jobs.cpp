#include "foundation/log/not_built.h"
#include "jobs/session/login_jobs.h"
#include "state/session/warp_context.h"

namespace Jobs { // TODO the rooms
Routine VisitBuildingJob(InstanceID id, bool, Ref<WarpContext>) {
    return NotBuiltJob("VisitBuildingJob " + id.ToString());
}

Routine VisitHouseJob(bool, Ref<WarpContext>) { return NotBuiltJob("VisitHouseJob"); }

Routine LeaveBuildingJob(Ref<WarpContext>) { return NotBuiltJob("LeaveBuildingJob"); }

Routine LeaveHouseJob(Ref<WarpContext>) { return NotBuiltJob("LeaveHouseJob"); }
}
