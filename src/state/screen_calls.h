// All that the models ask of screens.
#pragma once
#include <string>

namespace ScreenCalls {
void CreateTutorialScenes();
void FlushAssetChanges(); // what still waits for a reward's flight takes effect now
void AlertProhibition(std::string text);
}
