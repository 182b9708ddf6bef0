// Three steps for scripts that name things by text. A widget is known by its id, and what is in it by its path.
//   YIELD(TutorialtHelper::TouchGuide2D("Main HUD Widget", "LB/H/FieldDeco"));
#pragma once
#include "engine/routine/routine.h"
#include <string>

namespace TutorialtHelper {
// The player can press only that, and it does nothing but end the step. Nothing happens without such a child.
Routine TouchGuide2D(std::string widgetID, std::string objectPath);
Routine TouchGuide3D(std::string identifierType); // "CraftShop" or "Aquarium": until the player has selected it
Routine ShowArrow2D(std::string widgetID, std::string objectPath); // the arrow stays
}
