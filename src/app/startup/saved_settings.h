#pragma once

// The settings that the player has saved on this device. They are applied whenever the front end opens.
namespace SavedSettings {
void LoadSavedSetting();
void SetScreenResolution(); // reduces the resolution of very wide screens
}
