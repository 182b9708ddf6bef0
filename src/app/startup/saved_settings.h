#pragma once

// What the player has chosen on this device, taken over by the running game at each visit of the front end.
namespace SavedSettings {
void LoadSavedSetting();
void SetScreenResolution(); // very wide screens are drawn with fewer pixels
}
