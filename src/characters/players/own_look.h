// Trying a look on the player's character. The model keeps what the server has, so a preview can always be ended.
// Without a character nothing is shown.
#pragma once
#include "protocol/names.h"

class CharacterAppearenceData;

namespace OwnLook {
Ref<CharacterAppearenceData> Copy(); // of the model's look, to be changed freely
void Preview(Ref<CharacterAppearenceData> look, Blueprint::Socket playAnimSocket = {});
// The own look, and that put on with a twirl. What is worn on the back is seen from there first.
void PreviewWith(Ref<Blueprint::Equipment> piece);
void Restore();
void RestoreAfterAnswer(); // not while a screen has him try something on: that restores the look as it closes
float Turn(float pixels);  // as a drag to the right by so many does; gives the degrees

void PlayMakeOverSound();
void PlayMakeOver(); // the twirl, from its start, and the sound
}
