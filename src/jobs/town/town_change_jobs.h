// Jobs for changes to the town (name, areas, time of day, points and opened sites) and to the player's treasure box.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyTownChange(List<Ref<Orvo::TownChangeBase>> changes);
Routine ApplySiteChange(List<Ref<Orvo::SiteChangeBase>> changes);

// `artifactRefId`: the decoration, specialty maker or facility whose points fly to the HUD; 0: nothing flies.
Routine ApplyTownFieldPointChanges(List<Ref<Orvo::FieldPointChangeBase>> changes, int32_t artifactRefId);
void StartFieldPointAnim(int32_t point, int64_t fxId);

Routine ApplyTreasureBox(); // places the player's box, unless it needs an advert and none is ready
void ApplyTreasureBoxPlace(Ref<Orvo::TreasureBox> treasureBox); // places the box, unless it is already there
void RemoveTreasureBox(int32_t treasureBoxRef); // fades the box out; call this when the player gets its contents
Routine ApplyTreasureBoxChanges(List<Ref<Orvo::TreasureBoxChangeBase>> changes);
}
