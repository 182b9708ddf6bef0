// The screen in figures, and small rules that many screens share. Points of the UI are units from the middle of the
// screen, points of the screen pixels from its lower left corner; y points up in both.
#pragma once
#include "engine/object/ray.h"
#include "engine/object/vec2.h"
#include "engine/render/rect.h"
#include "engine/ui/pivot.h"
#include "protocol/names.h"

namespace gfx {
class Image;
}
class SceneObject;
class SpriteView;
class TextInput;

namespace GUIUtil {
// ---- the part of the screen that nothing of the device covers
gfx::Rect GetSafeArea();                   // in pixels
Vec2 GetPixelOffsetOfSafeArea(Pivot side); // that brings what stands at this side of the screen into it, in units

// ---- points
Vec2 ScreenPointToUIScreen(Vec2 pixel);
Vec2 UIScreenPointToScreen(Vec2 point);
Vec2 UIWorldToUIScreenPoint(Vec3 uiWorldPos); // of a widget's WorldPosition()
Vec2 TownWorldToUIScreenPoint(Vec3 worldPos); // as the camera sees it; behind the camera it is off the screen
Ray UIScreenPointToRay(Vec2 point);           // into the town
bool IsInScreen(Vec3 worldPos);

void SetPanelDepth(Ptr<SceneObject> widget, int depth); // the panels on it stay as far above it as they are

// The world position for a popup of this size that belongs to a widget: above it, or else at its left or right.
Vec3 GetOptimalPosition(Ptr<SceneObject> target, Vec2 size);

// ---- pictures, texts and sprites
Ref<gfx::Image> ResizeAndCrop(const gfx::Image& source, int targetWidth, int targetHeight); // the middle of it
int CheckReturnKeyType(Ptr<TextInput> input, int maxLineCount); // the key ends the last line; gives the line breaks
std::string ReplaceEnterKeyString(const std::string& text, int maxLineCount);    // the last line takes the rest
void SetEquipmentGrade(Ptr<SpriteView> sprite, Blueprint::EquipmentGrade grade); // hidden for the lowest ones
std::string GetSkillBoostSpriteName(Blueprint::SkillType skillType, const std::string& postfix); // "Time", "Exp"
}
