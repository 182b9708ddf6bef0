// Jobs that keep the fruit trees in sync with the server. There is data for the trees in all areas of the town, but
// objects only in the area on screen. Changes to unknown trees are ignored.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyTree(); // shows the trees in the area on screen

Routine ApplyTreeChange(List<Ref<Orvo::TreeChangeBase>> changes); // calls the next two functions
void UpdateTreeData(List<Ref<Orvo::TreeChangeBase>> changes);     // updates the trees' data
void ApplyTree(List<Ref<Orvo::TreeChangeBase>> changes);          // updates the trees in the scene to match their data
}
