// Fills the pieces of assets/templates/building_screens/pieces.txt.
#pragma once
#include "engine/object/scene_object.h"
#include "state/town/building_grade.h"

namespace GradeViews {
void ShowCard(Ptr<SceneObject> card, const BuildingGrade& grade);        // a GradeCard: its picture and its name
void ShowLevelLock(Ptr<SceneObject> button, const BuildingGrade& grade); // a GradeButton: too early, it shows the level
}
