// Jobs for what changes in the town as a whole: its name, areas and time of day, its points and opened sites, and the
// player's treasure box.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyTownChange(List<Ref<Orvo::TownChangeBase>> changes);
Routine ApplySiteChange(List<Ref<Orvo::SiteChangeBase>> changes);

// The points of the decoration, specialty or facility with that id fly to the HUD.
Routine ApplyTownFieldPointChanges(List<Ref<Orvo::FieldPointChangeBase>> changes, int32_t artifactRefId);
void StartFieldPointAnim(int32_t point, int64_t fxId);

Routine ApplyTreasureBox(); // places the player's, unless it needs an advert and none is ready
void ApplyTreasureBoxPlace(Ref<Orvo::TreasureBox> treasureBox); // unless it lies there already
void TakeTreasureBox(int32_t treasureBoxRef);                   // the player has got what was in it: it fades out
Routine ApplyTreasureBoxChanges(List<Ref<Orvo::TreasureBoxChangeBase>> changes);
}
