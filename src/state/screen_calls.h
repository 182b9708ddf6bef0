// All that the models ask of screens.
#pragma once
#include <string>

namespace ScreenCalls {
void CreateTutorialScenes();
void AlertProhibition(std::string text);
}
