// Jobs that keep the fruit trees in step with the server. The models are those of all areas of the town; only the area
// on screen has objects. A change of a tree that isn't known does nothing.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyTree(); // shows all, when the town is set up

Routine ApplyTreeChange(List<Ref<Orvo::TreeChangeBase>> changes); // the next two, without a wait between them
void UpdateTreeData(List<Ref<Orvo::TreeChangeBase>> changes);     // the models
void ApplyTree(List<Ref<Orvo::TreeChangeBase>> changes);          // the scene, from the models as they are by then
}
