// Jobs that keep shellfish and flowers in step with the server. Both are seen only in the town's main area.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// When the town is set up, after its slots have been loaded: as many as the map has slots for.
void ApplyShellfish();
void ApplyFlower();

Routine ApplyShellfishChange(List<Ref<Orvo::ShellfishChangeBase>> changes);
Routine ApplyFlowerChange(List<Ref<Orvo::FlowerChangeBase>> changes); // of the garden's levels, its seeds and its slots

// The player first walks to what has been picked and digs it up; these jobs don't wait for that. The changes are applied
// and `onCollected` runs when the digging ends or is cut short, or at once when the thing isn't there.
Routine ApplyShellfishChangeWithAction(List<Ref<Orvo::ShellfishChangeBase>> changes, Action<> onCollected);
Routine ApplyFlowerCollectAction(List<Ref<Orvo::FlowerChangeBase>> changes, Action<> onCollected);
}
