// Fills the widgets defined in assets/templates/building_screens/pieces.txt.
#pragma once
#include "engine/object/scene_object.h"
#include "state/town/building_grade.h"

namespace GradeViews {
// Shows the grade's icon and name on a GradeCard.
void ShowCard(Ptr<SceneObject> card, const BuildingGrade& grade);
// Enables a GradeButton. If the player's level is too low, disables it and shows the required level.
void UpdateLevelLock(Ptr<SceneObject> button, const BuildingGrade& grade);
}
