// Letters, parcels, roses and gifts that others have left in the town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyLetter(); // these bring the models of the area on screen into the scene
void ApplyPackage();
void ApplyPosy();
void ApplyFriendGift(); // only those that still wait for the owner

void DropLetter(int64_t letterNo); // it doesn't lie in the town any more
void DropPackage(int64_t packageNo);

Routine ApplyLetterChange(List<Ref<Orvo::LetterChangeBase>> changes);
Routine ApplyPackageChange(List<Ref<Orvo::PackageChangeBase>> changes);
// Also the rain of roses, and the line that tells of many.
Routine ApplyPosyChange(List<Ref<Orvo::PosyChangeBase>> changes);
Routine ApplyFriendGiftChanges(List<Ref<Orvo::FriendGiftChangeBase>> changes);

// Unless one lies in the town, or the player's level is too low. Whether there is an advert is the caller's question.
void PlaceAdvertLetter();
void ApplyAdvertLetter(); // lays one into the town when an advert is ready
Routine ApplyAdvertChange(List<Ref<Orvo::AdvertChangeBase>> changes);
}
