// Letters, parcels, roses and gifts that players have left in the town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// These four functions show what players have left in the area on screen.
void ApplyLetter();
void ApplyPackage();
void ApplyPosy();
void ApplyFriendGift(); // shows only the gifts still waiting for the owner

void RemoveLetter(int64_t letterNo); // call this when the letter is no longer in the town
void RemovePackage(int64_t packageNo);

Routine ApplyLetterChange(List<Ref<Orvo::LetterChangeBase>> changes);
Routine ApplyPackageChange(List<Ref<Orvo::PackageChangeBase>> changes);
// Adds and removes roses, shows the rain of roses, and announces that a player has given some.
Routine ApplyPosyChange(List<Ref<Orvo::PosyChangeBase>> changes);
Routine ApplyFriendGiftChanges(List<Ref<Orvo::FriendGiftChangeBase>> changes);

// Places a letter with an advert, unless the town already has one or the player's level is too low. The caller checks
// whether an advert is ready.
void PlaceAdvertLetter();
void ApplyAdvertLetter(); // calls PlaceAdvertLetter if an advert is ready
Routine ApplyAdvertChange(List<Ref<Orvo::AdvertChangeBase>> changes);
}
