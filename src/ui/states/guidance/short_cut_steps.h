// The steps of the short-cuts. LookAt, LookAtAndSelect and ShowArrowAt do nothing for a null object, and return false.
#pragma once
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/placement/placeable_kind.h"

namespace ShortCutHelper {
bool IsOutdoors();
bool IsCurrentArea(int32_t townRefID);

// Closes the open screens, because they would hide the place. Works like the back key, so a screen can ask the player
// first, or lead to another screen. A private chat stays open, and so does a screen with text in a field: the player is
// told to close them. Returns false if a screen is still open.
bool CloseScreens();
bool LookAt(Ptr<SceneObject> thing);
bool LookAtAndSelect(Ptr<SceneObject> thing); // looks at the object, and selects it as a tap would
bool ShowArrowAt(Ptr<SceneObject> thing);     // looks at the object, and shows an arrow there for a few seconds
void PauseBeginnerGuide();                    // makes the guide wait, because the player is already being guided

void OpenCatalogueAt(CatalogueTab tab, int32_t itemRef); // shows an arrow at that card, if there is one
void MoveCameraForInstall();                             // moves the camera to where there is room to build

// The following functions take several frames. ShowArrowOnEdit points at the edit button, then at the facility, which a
// finger then drags.
void ShowArrowOnEdit(Ptr<SceneObject> facilityObj);
void ShowArrowOnAchievement(ActionButtonID buttonID); // shows an arrow at that button of the opening action menu
void ShowArrowOnSeed(int32_t crop);                   // shows an arrow at that seed in the opening bar of seeds
// Shows an arrow on the factory's screen, if that is opening: at the finished item, otherwise at its recipe.
void ShowArrowOnRecipe(int32_t goods);
}
