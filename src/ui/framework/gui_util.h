// Measurements of the screen, and small helpers that many screens share. UI points are in units from the middle of the
// screen; screen points are in pixels from its lower left corner. In both, y points up.
#pragma once
#include "engine/math/bounds.h"
#include "engine/math/ray.h"
#include "engine/math/vec2.h"
#include "engine/render/rect.h"
#include "engine/ui/pivot.h"
#include "protocol/names.h"

namespace gfx {
class Image;
}
class Routine;
class SceneObject;
class SpriteLoop;
class SpriteView;
class TextInput;

namespace GUIUtil {
constexpr int STANDARD_SCREEN_WIDTH = 1280, STANDARD_SCREEN_HEIGHT = 720; // the size that screens are designed for
float GetUIScreenHalfWidth();
float GetUIScreenHalfHeight();

// ---- the safe area: the part of the screen that no camera notch or rounded corner covers
gfx::Rect GetSafeArea(); // in pixels
// Returns how far a widget at this side of the screen must move to be inside the safe area, in units of the widget's
// root.
Vec2 GetPixelOffsetOfSafeArea(Ptr<SceneObject> widget, Pivot side);

// ---- points
Vec2 ScreenPointToUIScreen(Vec2 pixel);
Vec2 UIScreenPointToScreen(Vec2 point);
Vec2 UIWorldToUIScreenPoint(Vec3 uiWorldPos); // takes a widget's WorldPosition()
// Returns the point where the main camera shows this position. For a position behind the camera, this point is nearly
// always off the screen.
Vec2 TownWorldToUIScreenPoint(Vec3 worldPos);
Ray UIScreenPointToRay(Vec2 point); // a ray from this point into the town
bool IsInScreen(Vec3 worldPos);

// These overloads are for a UI that is `manualWidth` units wide.
Vec2 ScreenPointToUIScreen(int manualWidth, Vec2 pixel);
Vec2 UIScreenPointToScreen(int manualWidth, Vec2 point);
Vec2 TownWorldToUIScreenPoint(int manualWidth, Vec3 worldPos);
Ray UIScreenPointToRay(int manualWidth, Vec2 point);
bool IsInScreen(int manualWidth, int activeHeight, Vec3 worldPos);

void SetPanelDepth(Ptr<SceneObject> widget, int depth); // also moves the panels in the widget, by the same amount

Bounds GetBoundsOnScreen(Ptr<SceneObject> widget); // the area of the widget and its children, in UI points
Vec3 ClampToScreen(Vec3 middle, Vec2 size);        // the nearest UI point where a box of this size is fully visible

// Returns the world position for a popup of this size that belongs to `target`: above it if there is room, otherwise to
// its left or right. If it fits in none of these places, for example in a corner, it goes above or below, and is
// shifted onto the screen.
Vec3 GetOptimalPosition(Ptr<SceneObject> target, Vec2 size);

// ---- images, text and sprites
Ref<gfx::Image> ResizeAndCrop(const gfx::Image& source, int targetWidth, int targetHeight); // keeps the middle
// Makes the return key submit the text once it has `maxLineCount` lines. Returns the number of line breaks.
int CheckReturnKeyType(Ptr<TextInput> input, int maxLineCount);
// Appends all lines beyond `maxLineCount` to the last allowed line.
std::string ReplaceEnterKeyString(const std::string& text, int maxLineCount);
Routine PlaySpriteAnimation(Ptr<SpriteLoop> anim);       // deactivates the animation once it has stopped
void SetSlotChosen(Ptr<SpriteView> slot, bool isChosen); // shows whether the player has chosen this slot of a list
void SetCrown(Ptr<SpriteView> crown, int rank);          // shows a crown for ranks 1 to 3 and hides it for others
void SetEquipmentGrade(Ptr<SpriteView> sprite, Blueprint::EquipmentGrade grade); // hides the sprite for grades below B
// `postfix` is "Time" or "Exp".
std::string GetSkillBoostSpriteName(Blueprint::SkillType skillType, const std::string& postfix);
}
