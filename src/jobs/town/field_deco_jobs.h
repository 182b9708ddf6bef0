// Jobs that show decorations, tiles and name plates, and apply changes to them.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFieldDeco(); // shows the decorations and tiles in the area on screen
Routine ApplyFieldDecoChange(List<Ref<Orvo::FieldDecoChangeBase>> changes);

void ApplyNamePlate();
Routine ApplyNamePlateChange(List<Ref<Orvo::NamePlateChangeBase>> changes);
}
