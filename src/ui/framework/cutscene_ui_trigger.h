#pragma once
#include "engine/object/scene_object.h"

// The gate that keeps the player's presses from all widgets but one while a tutorial runs, and all lists where they are.
// The overlay's presses and lists always pass.
// Touches on the town are limited apart from it, by UIManager::SetExclusiveTouchTarget.
namespace CutsceneUITrigger {
void SetDummyExclusiveTouchTarget(); // closes it to all

// Opens it for the widget, or the first touchable one below it, until that has been tapped once; with `holdLock`, until
// it is cleared. `onClick` takes the press in the widget's place. Nothing changes while the arrow is on that widget already.
void SetExclusiveTouchTarget(
    Ptr<SceneObject> obj, bool showArrow, int rotate = 0, bool holdLock = false, Action<> onClick = nullptr);
void SetExclusiveTouchWindow(Ptr<SceneObject> window, bool hideArrow); // opens it for all that is in that window
void ClearExclusiveTouchTarget(bool hideArrow);                        // closes it again
Ptr<SceneObject> ExclusiveTouchTarget();                               // null: no widget passes, or all do
void ClearTrigger(bool hideArrow);                                     // opens it to all
bool IsOpenToAll();
}
