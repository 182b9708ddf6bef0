/*
 * Keeps a tooltip tied to its target: it remembers where the target was, closes when that is gone
 * or has moved, and computes the frame's size, place and tail. FillFor stores the target and
 * requests expansion. Subclasses then call FitFrame before one of the placing functions, because
 * placement depends on the frame's size. Both placing functions end in PlaceAt, which clamps the
 * frame to the screen and turns the tail.
 */
#include "ui/framework/tooltips/tooltip.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/t_align.h"
#include "ui/framework/widget_manager.h"

COMPONENT(Tooltip, PopupBaseTooltip)

static constexpr float TailRoom = 14, EdgeOfScreen = 4;

void Tooltip::Fill() {
    timer = 0;
    if (State() != Undefined) SetupViewTransform(Find(view));
    RequestExpansion(nullptr);
}

void Tooltip::FillFor(Ptr<SceneObject> pressed) {
    target = pressed;
    if (target) targetPos = TargetScreenPoint();
    Fill();
}

// The target must exist. One that isn't under a UIRoot, such as an object in the town, is
// converted with the root of the widget manager.
Vec2 Tooltip::TargetScreenPoint() const {
    auto root = target->GetInParents<UIRoot>();
    return (root ? root : WidgetManager::Instance().GetUIRoot())->ToScreen(target->WorldPosition());
}

bool Tooltip::HasTargetOrHide() {
    if (!target) Hide();
    return bool(target);
}

bool Tooltip::IsTargetInPlaceOrHide() {
    constexpr float MostPixelsMoved = 10;
    // Small shifts are tolerated: a move by (6, 8) is exactly 10 pixels and keeps the tooltip,
    // while (8, 8) is about 11.3 and closes it.
    if (target && Length(TargetScreenPoint() - targetPos) > MostPixelsMoved) target = nullptr;
    return HasTargetOrHide();
}

bool Tooltip::HasTimeLeftOrHide(float timeOut) {
    timer += Time::delta;
    // With a limit of 1 and frames of 0.25 seconds, the fourth call hides the tooltip.
    if (timeOut <= 0 || timer < timeOut) return true;
    timer = 0;
    Hide();
    return false;
}

bool Tooltip::IsTargetPressed() const { return bool(UITouches->FindTouchOn(target)); }

void Tooltip::FitFrame(Ptr<Element> frame, Ptr<SceneObject> layout, Vec2 margins) {
    auto rows = layout->Get<TAlign>();
    // Lines up the rows now, so that the dimension read next matches the texts just set.
    rows->AlignNow();
    gfx::Rect content = rows->Dimension();
    // The frame is centred on the origin of the layout, so it needs twice the farther reach on
    // each axis. Content from -50 to 70 reaches 70, which gives a width of 140 plus the margin.
    Vec2 reach{std::max(-content.x, content.x + content.w), std::max(-content.y, content.y + content.h)};
    frame->size = {std::floor(2 * reach.x) + margins.x, std::floor(2 * reach.y) + margins.y, 0};
    // Hidden buttons don't count, so callers must switch theirs on or off before FitFrame.
    const bool hasButton = bool(layout->GetInChildren<PushButton>(/*activeOnly=*/true));
    frame->GetOrAdd<TouchBox>()->SetEnabled(hasButton);
}

static Vec2 FrameWithRoom(const Element& frame, float room) {
    return {frame.size.x + 2 * room, frame.size.y + 2 * room};
}

void Tooltip::PlaceBesideTarget(Ptr<Element> frame) {
    PlaceAt(GUIUtil::GetOptimalPosition(target, FrameWithRoom(*frame, TailRoom)) - frame->object->position, frame);
}

void Tooltip::PlaceAt(Vec3 worldPlace, Ptr<Element> frame) {
    auto root = object->GetInParents<UIRoot>()->object;
    Vec3 offset = frame->object->position;
    // Clamps the middle of the frame, not the tooltip's own position, as the frame may sit at an
    // offset from it. The next line takes the offset off again, then points the tail from the
    // final place.
    Vec3 middle = GUIUtil::ClampToScreen(root->ToLocal(worldPlace) + offset, FrameWithRoom(*frame, EdgeOfScreen));
    object->SetWorldPosition(root->ToWorld(Vec3{std::round(middle.x), std::round(middle.y), 0} - offset));
    PointTailAtTarget(frame);
}

void Tooltip::PointTailAtTarget(Ptr<Element> frame) {
    constexpr float CornerRoom = 34;
    auto tail = frame->Find("Tail");
    if (!tail) return;
    Vec3 middle = object->GetInParents<UIRoot>()->object->ToLocal(object->WorldPosition()) + frame->object->position;
    Vec3 toTarget = GUIUtil::GetBoundsOnScreen(target).Center() - middle;
    Vec3 half = frame->size / 2;
    // Keeps the tail 34 units away from the corners. With a half width of 100 it can move 66 to
    // either side; on a very small frame it stays in the middle.
    auto along = [](float wanted, float side) {
        float reach = std::max(side - CornerRoom, 0.f);
        return std::clamp(wanted, -reach, reach);
    };
    // A target beyond the top or bottom edge gets the tail on that edge, even if it is also off to
    // the side. Otherwise the tail goes on the left or right edge.
    if (std::abs(toTarget.y) > half.y) {
        tail->position = {along(toTarget.x, half.x), std::copysign(half.y, toTarget.y), 0};
        tail->SetAngles({0, 0, toTarget.y > 0 ? 180.f : 0.f});
    } else {
        tail->position = {std::copysign(half.x, toTarget.x), along(toTarget.y, half.y), 0};
        tail->SetAngles({0, 0, toTarget.x > 0 ? 90.f : -90.f});
    }
    // Hides the tail if the middle of the target lies behind the frame, where there is no edge to
    // point from.
    tail->SetActive(std::abs(toTarget.x) > half.x || std::abs(toTarget.y) > half.y);
}
