// The steps of the short-cuts. LookAt, LookAtAndSelect and ShowArrowAt do nothing for a null object, and return false.
#pragma once
#include "ui/states/guidance/short_cut_helper.h"

namespace ShortCutHelper {
bool IsOutdoors();
bool IsCurrentArea(int32_t townRefID);

// Closes the open screens, because they would hide what the player is led to. Works like the back key, so a screen can
// ask the player first, or lead to another screen. A private chat stays open, and so does a screen with text in a
// field: the player is told to close them. Returns false if a screen is still open.
bool CloseScreensOrAlert();
bool LookAt(Ptr<SceneObject> thing);
bool LookAtAndSelect(Ptr<SceneObject> thing); // looks at the object and selects it as a tap would
bool ShowArrowAt(Ptr<SceneObject> thing);     // looks at the object and points an arrow at it for a few seconds
void PauseBeginnerGuide();                    // makes the guide wait, because the player is already being guided

void MoveCameraForInstall(); // moves the camera to where there is room to build

// The following functions take several frames. ShowArrowOnEdit points an arrow at the edit button, and then at the
// facility. Once the player has picked that up, an animated finger shows how to drag it.
void ShowArrowOnEdit(Ptr<SceneObject> facilityObj);
void ShowArrowOnAchievement(ActionButtonID buttonID); // points an arrow at that button when the action menu opens
void ShowArrowOnSeed(int32_t crop);                   // points an arrow at that seed when the bar of seeds opens
// If the factory's screen is opening, points an arrow at the finished item there, or at its recipe if none is finished.
void ShowArrowOnRecipe(int32_t goods);
}
