// Keeps the house and its room in sync with the server. The room on screen is only updated while the player is in it.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyHouseChange(List<Ref<Orvo::HouseChangeBase>> changes); // calls the next two functions
void UpdateHouseData(List<Ref<Orvo::HouseChangeBase>> changes);
void ApplyHouse(List<Ref<Orvo::HouseChangeBase>> changes);

// notiEvent: another player has made the change. Furniture that the local player has moved is already in its place on
// screen, unless the room has been shown again since then.
Routine ApplyDecoItemChange(List<Ref<Orvo::DecoItemChangeBase>> changes, bool notiEvent);
Routine ApplyWallpaperChange(List<Ref<Orvo::WallPaperChangeBase>> changes);
Routine ApplyLinoleumChange(List<Ref<Orvo::LinoleumChangeBase>> changes);
Routine ApplyPartitionChange(List<Ref<Orvo::PartitionChangeBase>> changes);

// These make the room on screen match its data again, for example if the server refuses a change that is already shown.
void RevertFurnitureOnScreen();
void RevertCoveringsOnScreen();
}
