// Jobs that keep the fruit trees in sync with the server. All areas of the town have models, but only the area on
// screen has objects. Changes of unknown trees are ignored.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyTree(); // shows all trees, when the town is set up

Routine ApplyTreeChange(List<Ref<Orvo::TreeChangeBase>> changes); // calls the next two functions
void UpdateTreeData(List<Ref<Orvo::TreeChangeBase>> changes);     // updates the models
void ApplyTree(List<Ref<Orvo::TreeChangeBase>> changes);          // updates the scene from the current models
}
