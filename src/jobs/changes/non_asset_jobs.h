// Jobs that apply changes to what the HUD doesn't count, such as mail and quests.
#pragma once
#include "engine/routine/routine.h"
#include "state/changes/asset_args.h"

namespace Jobs {
Routine ApplyNonAssets(Ref<NonAssetArgs> nassetArgs); // applies mail, quests, orders and missions
Routine ApplyMultiCollectChanges(List<Ref<Orvo::MultiCollectChangeBase>> changes);
}
