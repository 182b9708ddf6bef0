/*
 * Handles the advert beside the real letters. It isn't in Ctrls, so UnloadTown and ResetPhysics
 * must treat it separately.
 */
#include "world/pickups/letter_manager.h"

void LetterManager::ShowAdvertLetter(GridPos pos) {
    if (advert) return;
    advert = New<LetterAdvertController>(pos);
    if (!TryToShow(advert->ID(), pos, [&] { return advert; })) DestroyAllAds();
}

void LetterManager::DestroyAllAds() {
    // Empties the field first, so that a nested call finds no advert.
    if (auto gone = std::exchange(advert, nullptr)) gone->DespawnPermanently();
}

void LetterManager::UnloadTown(bool switchTown) {
    LeftThings::UnloadTown(switchTown);
    DestroyAllAds();
}

void LetterManager::ResetPhysics() {
    LeftThings::ResetPhysics();
    if (advert) advert->ResetPhysics();
}
