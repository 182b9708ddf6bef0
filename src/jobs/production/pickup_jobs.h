// Jobs that keep shellfish and flowers in sync with the server. Both are only visible in the town's main area.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Call these once the town's slots have been loaded. They show as many shellfish and flowers as the map has slots for.
void ApplyShellfish();
void ApplyFlower();

Routine ApplyShellfishChange(List<Ref<Orvo::ShellfishChangeBase>> changes);
Routine ApplyFlowerChange(List<Ref<Orvo::FlowerChangeBase>> changes); // changes to the garden's level, seeds and slots

// The player first walks to the shellfish or flower and digs it up. These jobs don't wait for that. The changes are
// applied and `onCollected` is called when the digging ends or is interrupted. If the object isn't there, or if the
// player has been sent somewhere else since their move to it (`moveID`), this happens immediately. If the player has left
// the town by then, nothing is applied or called.
Routine ApplyShellfishChangeWithAction(List<Ref<Orvo::ShellfishChangeBase>> changes, int moveID, Action<> onCollected);
Routine ApplyFlowerCollectAction(List<Ref<Orvo::FlowerChangeBase>> changes, int moveID, Action<> onCollected);
}
