#pragma once

// The settings that the player has saved on this device. They are applied whenever the front end opens.
namespace SavedSettings {
void LoadSavedSetting();
void SetScreenResolution(); // applies the player's choice; the automatic mode reduces the resolution of large screens
}
