// Three steps for scripts that refer to everything by strings: to a widget by its ID, and to the objects in it by path.
//   YIELD(TutorialtHelper::TouchGuide2D("Main HUD Widget", "LB/H/FieldDeco"));
#pragma once
#include "engine/routine/routine.h"
#include <string>

namespace TutorialtHelper {
// Waits until the widget is open. After that, only the object can be pressed, and the press only ends the step. Does
// nothing if there is no such object.
Routine TouchGuide2D(std::string widgetID, std::string objectPath);
Routine TouchGuide3D(std::string identifierType); // "CraftShop" or "Aquarium": waits until the player has selected it
Routine ShowArrow2D(std::string widgetID, std::string objectPath); // the arrow stays after this step
}
