/*
 * Converts between pixels, UI points and the town's world, and builds the placement of popups on
 * these conversions. The overloads without a width or height take them from the WidgetManager and
 * pass them on to the others. The rest are separate helpers for images, text input and sprites,
 * which keep no state of their own.
 */
#include "ui/framework/gui_util.h"
#include "engine/render/camera.h"
#include "engine/render/image.h"
#include "engine/render/screen.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_root.h"
#include "foundation/text/format.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>
#include <cmath>

namespace {
Ptr<UIRoot> Root() { return WidgetManager::Instance().GetUIRoot(); }
int Width() { return WidgetManager::Instance().GetWidth(); }
int Height() { return WidgetManager::Instance().GetHeight(); }
Vec2 ScreenMiddle() { return {float(Screen->width / 2), float(Screen->height / 2)}; }

// Returns how far the safe area moves a widget attached to the left or lower edge of the screen (`at` 0), or to the
// right or upper edge (`at` 1).
float Inset(float at, float safeFrom, float safeSize, int screen) {
    // If the safe area starts at pixel 100 and is 1800 wide on a screen of 2000, the left edge
    // moves by 100 and the right edge by 100 + 1800 - 2000 = -100. A centred widget stays.
    return at == 0 ? safeFrom : at == 1 ? safeFrom + safeSize - float(screen) : 0;
}
}

namespace GUIUtil {
float GetUIScreenHalfWidth() { return float(Width() / 2); }

// The height follows from the shape of the screen: 1280 units on 1920 x 1080 pixels give 720, and
// half of it is 360. Multiplying before dividing matters, because these are integers.
float GetUIScreenHalfHeight() { return float(Width() * Screen->height / Screen->width / 2); }

gfx::Rect GetSafeArea() { return {0, 0, float(Screen->width), float(Screen->height)}; }

Vec2 GetPixelOffsetOfSafeArea(Ptr<SceneObject> widget, Pivot side) {
    auto safe = GetSafeArea();
    Vec3 at = PivotOffset(side);
    Vec2 pixels{Inset(at.x, safe.x, safe.w, Screen->width), Inset(at.y, safe.y, safe.h, Screen->height)};
    // The widget may belong to another root than the WidgetManager's, with a different scale.
    auto root = widget->GetInParents<UIRoot>();
    return pixels / (root ? root : Root())->PixelsPerUnit();
}

// ---- points
Vec2 ScreenPointToUIScreen(int manualWidth, Vec2 pixel) {
    // Both axes are scaled by the width, so a unit is as high as it is wide. With 1280 units on
    // 1920 pixels, pixel 1920 is at (1920 - 960) * 1280 / 1920 = 640, the right edge.
    return (pixel - ScreenMiddle()) * float(manualWidth) / float(Screen->width);
}

Vec2 UIScreenPointToScreen(int manualWidth, Vec2 point) {
    return point * float(Screen->width) / float(manualWidth) + ScreenMiddle();
}

Vec2 TownWorldToUIScreenPoint(int manualWidth, Vec3 worldPos) {
    Vec3 pixel = Camera::Main()->WorldToScreen(worldPos);
    // Behind the camera, z is negative. Negating x and y then turns a pixel such as (900, 500),
    // which would look visible, into (-900, -500), which is off the screen.
    float side = pixel.z < 0 ? -1.f : 1.f;
    return ScreenPointToUIScreen(manualWidth, {pixel.x * side, pixel.y * side});
}

Ray UIScreenPointToRay(int manualWidth, Vec2 point) {
    Vec2 pixel = UIScreenPointToScreen(manualWidth, point);
    return Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
}

bool IsInScreen(int manualWidth, int activeHeight, Vec3 worldPos) {
    Vec2 at = TownWorldToUIScreenPoint(manualWidth, worldPos);
    float width = float(manualWidth), height = float(activeHeight);
    return gfx::Rect{-width / 2, -height / 2, width, height}.Has(at.x, at.y);
}

Vec2 ScreenPointToUIScreen(Vec2 pixel) { return ScreenPointToUIScreen(Width(), pixel); }

Vec2 UIScreenPointToScreen(Vec2 point) { return UIScreenPointToScreen(Width(), point); }

Vec2 TownWorldToUIScreenPoint(Vec3 worldPos) { return TownWorldToUIScreenPoint(Width(), worldPos); }

Ray UIScreenPointToRay(Vec2 point) { return UIScreenPointToRay(Width(), point); }

bool IsInScreen(Vec3 worldPos) { return IsInScreen(Width(), Height(), worldPos); }

Vec2 UIWorldToUIScreenPoint(Vec3 uiWorldPos) {
    Vec3 at = uiWorldPos - Root()->object->WorldPosition();
    return {at.x, at.y};
}

void SetPanelDepth(Ptr<SceneObject> widget, int depth) {
    // Taken before the loop changes any depth. If the widget's panel goes from 10 to 20, a panel
    // inside it goes from 12 to 22, so their order is kept. The widget itself must have a
    // LayerPanel.
    int by = depth - widget->Get<LayerPanel>()->depth;
    for (auto& panel : widget->GetAllInChildren<LayerPanel>()) panel->depth += by;
}

Bounds GetBoundsOnScreen(Ptr<SceneObject> widget) {
    auto root = widget->GetInParents<UIRoot>()->object;
    Bounds all = WidgetBounds(root, widget);
    // A widget that shows nothing still gets a place: the point where it stands.
    if (all.Empty()) all.Include(root->ToLocal(widget->WorldPosition()));
    return all;
}

Vec3 ClampToScreen(Vec3 middle, Vec2 size) {
    // The farthest that the middle may be from the centre: 490 for a box 300 wide on 1280 units. A
    // box larger than the screen gets 0 and is centred, which also keeps the limits of std::clamp
    // in order.
    float reachX = std::max((float(Width()) - size.x) / 2, 0.f);
    float reachY = std::max((float(Height()) - size.y) / 2, 0.f);
    return {std::clamp(middle.x, -reachX, reachX), std::clamp(middle.y, -reachY, reachY), 0};
}

Vec3 GetOptimalPosition(Ptr<SceneObject> target, Vec2 size) {
    Bounds box = GetBoundsOnScreen(target);
    Vec3 middle = box.Center();
    // Half of both sizes, so that the popup just touches the target: 150 units between the middles
    // for heights of 100 and 200.
    Vec3 apart = (box.Size() + Vec3{size.x, size.y, 0}) / 2;
    Vec3 above{middle.x, middle.y + apart.y, 0}, below{middle.x, middle.y - apart.y, 0};
    Vec3 left{middle.x - apart.x, middle.y, 0}, right{middle.x + apart.x, middle.y, 0};
    // A place fits if clamping leaves it unchanged. This compares z too, so the places need the 0
    // that ClampToScreen returns.
    for (Vec3 place : {above, left, right})
        if (ClampToScreen(place, size) == place) return Root()->object->ToWorld(place);
    // Only the height counts here, since the clamping below can still shift the popup sideways.
    bool hasRoomAbove = ClampToScreen(above, size).y == above.y;
    return Root()->object->ToWorld(ClampToScreen(hasRoomAbove ? above : below, size));
}

// ---- images, text and sprites
static Color Average(const gfx::Image& source, int left, int top, int right, int bottom) {
    int64_t sums[4]{};
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            for (int part = 0; part < 4; ++part) sums[part] += source.At(x, y)[part];
    // Dividing by 255 for each pixel brings the parts into the range 0 to 1. The area must not be
    // empty; at a zoom of at most 0.5, each target pixel covers about two or more source pixels
    // each way.
    const float most = 255 * float((right - left) * (bottom - top));
    return {float(sums[0]) / most, float(sums[1]) / most, float(sums[2]) / most, float(sums[3]) / most};
}

Ref<gfx::Image> ResizeAndCrop(const gfx::Image& source, int targetWidth, int targetHeight) {
    float width = float(source.width), height = float(source.height);
    // The smallest scale at which the image covers the target.
    float zoom = std::max(float(targetWidth) / width, float(targetHeight) / height);
    // The parts of the width and height that are kept. For 400 x 200 pixels into 100 x 100, the
    // zoom is 0.5, u is 0.5 and v is 1, so columns 100 to 299 remain.
    float u = float(targetWidth) / zoom / width, v = float(targetHeight) / zoom / height;
    const bool isMuchSmaller = zoom <= 0.5f; // Sample would then skip pixels, and a photo would look grainy
    auto column = [=](int x) { return int(width * (1 - u) / 2 + float(x) / zoom); };
    auto row = [=](int y) { return int(height * (1 - v) / 2 + float(y) / zoom); };
    auto target = New<gfx::Image>(targetWidth, targetHeight);
    for (int y = 0; y < targetHeight; ++y)
        for (int x = 0; x < targetWidth; ++x) {
            // Measured at the middle of the pixel, hence the 0.5. The rows of the target run
            // downwards but `up` runs upwards, so y is flipped.
            float right = (float(x) + 0.5f) / float(targetWidth), up = 1 - (float(y) + 0.5f) / float(targetHeight);
            Color c = isMuchSmaller ? Average(source, column(x), row(y), column(x + 1), row(y + 1))
                                    : source.Sample((1 - u) / 2 + u * right, (1 - v) / 2 + v * up);
            uint8_t* pixel = target->At(x, y);
            for (float part : {c.r, c.g, c.b, c.a}) *pixel++ = uint8_t(std::lround(part * 255));
        }
    return target;
}

int CheckReturnKeyType(Ptr<TextInput> input, int maxLineCount) {
    int breaks = int(std::ranges::count(input->value, '\n'));
    // With a limit of 3 lines, the key still adds a line at 0 or 1 breaks, and submits at 2.
    input->returnKey = breaks < maxLineCount - 1 ? TextInput::ReturnKey::NewLine : TextInput::ReturnKey::Submit;
    return breaks;
}

std::string ReplaceEnterKeyString(const std::string& text, int maxLineCount) {
    std::string kept;
    // The limit is only counted down at line breaks. With 2 lines allowed, the first break leaves
    // 1 and is kept, and the second leaves 0 and is dropped, so lines a, b, c become a, bc.
    for (char c : text)
        if (c != '\n' || --maxLineCount > 0) kept += c;
    return kept;
}

Routine PlaySpriteAnimation(Ptr<SpriteLoop> anim) {
    anim->ResetToBeginning();
    while (anim && anim->IsPlaying()) YIELD();
    // The animation may have been destroyed during a YIELD, so it is tested here and in the loop.
    if (anim) anim->SetActive(false);
}

void SetCrown(Ptr<SpriteView> crown, int rank) {
    constexpr int lastCrowned = 3;
    crown->SetActive(rank >= 1 && rank <= lastCrowned);
    if (crown->object->ActiveSelf()) crown->spriteName = Format("CrownNo{0}S", rank);
}

void SetSlotChosen(Ptr<SpriteView> slot, bool isChosen) { slot->spriteName = isChosen ? "RowOn" : "SlotBg"; }

void SetEquipmentGrade(Ptr<SpriteView> sprite, Blueprint::EquipmentGrade grade) {
    // Relies on the order of the enum, as does the range of skills in GetSkillBoostSpriteName.
    bool shows = grade >= Blueprint::EquipmentGrade::B && grade <= Blueprint::EquipmentGrade::S;
    sprite->SetActive(shows);
    if (!shows) return;
    sprite->spriteName = "Grade" + Name(grade);
    sprite->ResizeToImage();
}

std::string GetSkillBoostSpriteName(Blueprint::SkillType skillType, const std::string& postfix) {
    bool known = skillType >= Blueprint::SkillType::Farm && skillType <= Blueprint::SkillType::Tree;
    return known ? Name(skillType) + "_" + postfix : "";
}
}
