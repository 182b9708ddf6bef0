// The screen in figures, and small rules that many screens share. Points of the UI are units from the middle of the
// screen, points of the screen pixels from its lower left corner; y points up in both.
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
constexpr int STANDARD_SCREEN_WIDTH = 1280, STANDARD_SCREEN_HEIGHT = 720; // that screens are laid out for
float GetUIScreenHalfWidth();
float GetUIScreenHalfHeight();

// ---- the part of the screen that nothing of the device covers
gfx::Rect GetSafeArea(); // in pixels
// How far a widget at this side of the screen must move to lie within it, in the units of its root.
Vec2 GetPixelOffsetOfSafeArea(Ptr<SceneObject> widget, Pivot side);

// ---- points
Vec2 ScreenPointToUIScreen(Vec2 pixel);
Vec2 UIScreenPointToScreen(Vec2 point);
Vec2 UIWorldToUIScreenPoint(Vec3 uiWorldPos); // of a widget's WorldPosition()
Vec2 TownWorldToUIScreenPoint(Vec3 worldPos); // as the camera sees it; behind the camera it is off the screen
Ray UIScreenPointToRay(Vec2 point);           // into the town
bool IsInScreen(Vec3 worldPos);

// The same for a UI that is `manualWidth` units wide.
Vec2 ScreenPointToUIScreen(int manualWidth, Vec2 pixel);
Vec2 UIScreenPointToScreen(int manualWidth, Vec2 point);
Vec2 TownWorldToUIScreenPoint(int manualWidth, Vec3 worldPos);
Ray UIScreenPointToRay(int manualWidth, Vec2 point);
bool IsInScreen(int manualWidth, int activeHeight, Vec3 worldPos);

void SetPanelDepth(Ptr<SceneObject> widget, int depth); // the panels on it stay as far above it as they are

Bounds GetBoundsOnScreen(Ptr<SceneObject> widget); // of it and all on it, as points of the UI
Vec3 KeepOnScreen(Vec3 middle, Vec2 size);         // the nearest point of the UI at which such a box is seen whole

// The world position for a popup of this size that belongs to a widget: above it, or else at its left or right. In a
// corner, where it fits at none of these, it stands above or below, moved onto the screen.
Vec3 GetOptimalPosition(Ptr<SceneObject> target, Vec2 size);

// ---- pictures, texts and sprites
Ref<gfx::Image> ResizeAndCrop(const gfx::Image& source, int targetWidth, int targetHeight); // the middle of it
int CheckReturnKeyType(Ptr<TextInput> input, int maxLineCount); // the key ends the last line; gives the line breaks
std::string ReplaceEnterKeyString(const std::string& text, int maxLineCount); // the last line takes the rest
Routine PlaySpriteAnimation(Ptr<SpriteLoop> anim);                            // and switches it off when it has stopped
void MarkChosen(Ptr<SpriteView> slot, bool isChosen); // in a list from which the player chooses one
void SetCrown(Ptr<SpriteView> crown, int rank);       // of the first three places; hidden for the others
void SetEquipmentGrade(Ptr<SpriteView> sprite, Blueprint::EquipmentGrade grade); // hidden for the lowest ones
std::string GetSkillBoostSpriteName(Blueprint::SkillType skillType, const std::string& postfix); // "Time", "Exp"
}
