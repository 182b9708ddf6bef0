#pragma once
#include "engine/object/scene_object.h"

// While a tutorial runs, this gate blocks the player's touches on all widgets, except for one widget or those in one
// window. Lists outside that window don't scroll. The gate never blocks the overlay. Touches on the town are restricted
// separately, by UIManager::SetExclusiveTouchTarget.
namespace CutsceneUITrigger {
void SetDummyExclusiveTouchTarget(); // blocks all widgets

// Lets the player touch only this widget, or the first touchable one in it. Once tapped, the widget is blocked as well,
// unless `holdLock` is set. If there is an `onClick`, a press calls that action instead of reaching the widget. If
// `showArrow` is set and the arrow already points at `obj`, the earlier `holdLock` and `onClick` remain in effect.
void SetExclusiveTouchTarget(
    Ptr<SceneObject> obj, bool showArrow, int rotate = 0, bool holdLock = false, Action<> onClick = nullptr);
void SetExclusiveTouchWindow(Ptr<SceneObject> window, bool hideArrow); // allows all widgets in that window
void ClearExclusiveTouchTarget(bool hideArrow);                        // blocks the allowed widget or window again
Ptr<SceneObject> ExclusiveTouchTarget(); // the one allowed widget; null: no widget is allowed, or more than one
void ClearTrigger(bool hideArrow);       // allows all widgets again
bool AllowsAllWidgets();
}
