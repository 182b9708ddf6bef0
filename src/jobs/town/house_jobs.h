// Keeps the house and its room in step with the server. The room on screen is touched only while the player is in it.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyHouseChange(List<Ref<Orvo::HouseChangeBase>> changes); // the next two
void UpdateHouseData(List<Ref<Orvo::HouseChangeBase>> changes);
void ApplyHouse(List<Ref<Orvo::HouseChangeBase>> changes);

// notiEvent: somebody else has done it. The player's own piece has been moved on screen already, unless the room has been
// shown anew since.
Routine ApplyDecoItemChange(List<Ref<Orvo::DecoItemChangeBase>> changes, bool notiEvent);
Routine ApplyWallpaperChange(List<Ref<Orvo::WallPaperChangeBase>> changes);
Routine ApplyLinoleumChange(List<Ref<Orvo::LinoleumChangeBase>> changes);
Routine ApplyPartitionChange(List<Ref<Orvo::PartitionChangeBase>> changes);

// After a refusal: the room shows what the model has.
void ShowFurnitureAsKept();
void ShowCoveringsAsKept();
}
