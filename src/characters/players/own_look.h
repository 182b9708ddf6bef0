// Previews outfits on the player's character. MyAvatar keeps the outfit stored on the server, so a preview can always
// be undone. Without a character, nothing is shown.
#pragma once
#include "protocol/names.h"

class CharacterAppearenceData;

namespace OwnLook {
Ref<CharacterAppearenceData> Copy(); // a copy of the player's outfit, to be changed freely
void Preview(Ref<CharacterAppearenceData> look, Blueprint::Socket playAnimSocket = {});
// Shows the player's outfit with this item and plays the twirl for putting it on. An item on the back is shown from
// behind first.
void PreviewWith(Ref<Blueprint::Equipment> piece);
void Restore();
// Call this after a server response. Restores the outfit, except on a screen for trying things on, which does that when
// it closes.
void RestoreUnlessTryingOn();
float Turn(float pixels); // turns the character as if it was dragged to the right; returns the degrees

void PlayMakeOverSound();
void PlayMakeOver(); // plays the twirl from the start, with its sound
}
