// The steps of which the short-cuts are made. Those that take a thing are false, and do nothing, when it is null.
#pragma once
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/placement/placeable_kind.h"

namespace ShortCutHelper {
bool IsOutdoors();
bool IsAreaOnScreen(int32_t townRefID);

// A screen would hide the place. It goes as by the back key, which may keep the player or lead him to another. One with
// words in a field stays, as does a private chat, and he is told to close it. False: one is still open.
bool LeaveScreens();
bool LookAt(Ptr<SceneObject> thing);
bool Focus(Ptr<SceneObject> thing);   // and selects it, as a tap would
bool PointAt(Ptr<SceneObject> thing); // looks at it, with an arrow for some seconds
void TellBeginnerGuide();             // that the player is being led, so that it keeps quiet

void OpenCatalogueAt(CatalogueTab tab, int32_t itemRef); // with an arrow at that card, if there is one
void MoveCameraForInstall();                             // to where there is room to build

// These go on across frames.
void ShowArrowOnEdit(Ptr<SceneObject> facilityObj); // at the edit button, then at the facility, then a finger drags it
void ShowArrowOnAchievement(ActionButtonID buttonID); // at that button of the menu that is opening
void ShowArrowOnSeed(int32_t crop);                   // on the bar that is opening, if one is
void ShowArrowOnRecipe(int32_t goods); // on the factory's screen, likewise; at the goods themselves when they are done
}
