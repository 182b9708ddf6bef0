/*
 * Moves a panel's content by finger, wheel, bar and momentum. Drag moves it directly and gathers
 * momentum, while Scroll only fills wheel_, which ApplyMomentum turns into momentum and movement
 * frame by frame. Both end in MoveRelative, and RestrictWithinBounds then brings the content back,
 * at once or by a PanelSpring. mayMove_ switches ApplyMomentum on and off, and the measured bounds
 * are cached until something invalidates them.
 */
#include "engine/ui/scroll_view.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include <algorithm>
#include <cmath>

COMPONENT(ScrollView, Component,
    (movement, dragEffect, restrictWithinPanel, disableDragIfFits, scrollWheelFactor, momentumAmount, dampenStrength,
        customMovement, contentPivot, horizontalBar, verticalBar, showBars))
COMPONENT(DragRelay, Component, (scrollView))

Ptr<ScrollView> ScrollView::Of(Ptr<SceneObject> touched) {
    // Only the touched object's own box is asked, not those of its parents.
    if (auto box = touched->Get<TouchBox>(); box && box->keepsDrags) return nullptr;
    for (auto o = touched; o; o = o->Parent()) {
        if (auto relay = o->Get<DragRelay>(); relay && relay->scrollView) return relay->scrollView;
        // The nearest view ends the search even if it is disabled, so a drag in it doesn't scroll
        // a view further out.
        if (auto view = o->Get<ScrollView>()) return view->Enabled() ? view : nullptr;
    }
    return nullptr;
}

void ScrollView::Awake() {
    Panel()->clips = true;
    object->GetOrAdd<TouchBox>(); // so that a drag can also begin in the gaps between its cells
}

void ScrollView::Start() {
    for (auto [bar, horizontal] : {std::pair(horizontalBar, true), {verticalBar, false}})
        if (bar)
            bar->onDrag = [p = Ptr(this), horizontal](float value) {
                if (!p) return;
                Vec3 old = p->Panel()->ClipShift();
                // This moves both axes, so the other axis is then put back. MoveRelative subtracts
                // its argument from the clip shift, which is why the difference is now minus old.
                p->SetDragAmount(value, value);
                Vec3 now = p->Panel()->ClipShift(),
                     back = horizontal ? Vec3{0, now.y - old.y, 0} : Vec3{now.x - old.x, 0, 0};
                p->MoveRelative(back);
            };
}

Ptr<LayerPanel> ScrollView::Panel() {
    if (!panel_) panel_ = Get<LayerPanel>();
    return panel_;
}

Bounds ScrollView::ContentBounds() {
    // The flag is set before measuring, and the result is kept until InvalidateContentBounds.
    // Moving the content doesn't make it stale, because it is in local coordinates.
    if (!std::exchange(measured_, true)) bounds_ = WidgetBounds(object);
    return bounds_.Empty() ? Bounds{{}, {}} : bounds_;
}

// ---- positions
Vec3 ScrollView::ScrollOffset() { return -Panel()->ClipShift(); }

// The clip shift changes by the opposite amount, so the visible window stays in place while the
// content moves behind it. Changing only one of the two would carry the window along.
void ScrollView::MoveRelative(Vec3 by) {
    object->position += by;
    Panel()->SetClipShift(Panel()->ClipShift() - by);
}

void ScrollView::ScrollTo(Vec3 offset) { MoveRelative(offset - ScrollOffset()); }

void ScrollView::SetDragAmount(float x, float y) {
    DisableSpring();
    InvalidateContentBounds();
    Bounds all = ContentBounds();
    gfx::Rect view = Panel()->Region();
    Vec3 size = all.Size();
    // The point of the content that should lie at the view's left or upper edge. With content from
    // 0 to 1000, a view 400 wide and x = 0.5, left is 300, so 300 units are hidden on either side.
    // If the content is smaller than the view, 1 aligns it with the right or lower edge.
    float left = all.min.x + (size.x - view.w) * x, top = all.max.y - (size.y - view.h) * y;
    MoveRelative({CanMove(true) ? view.x - left : 0, CanMove(false) ? view.y + view.h - top : 0, 0});
}

void ScrollView::ResetPosition() {
    momentum_ = {};
    Vec3 at = PivotOffset(contentPivot);
    // PivotOffset counts y from the bottom, SetDragAmount from the top. TopLeft gives 0, 1 and so
    // becomes 0, 0.
    SetDragAmount(at.x, 1 - at.y);
}

Vec3 ScrollView::GetShiftIntoView() {
    Bounds all = ContentBounds();
    return Panel()->GetShiftIntoView(all.min, all.max, contentPivot);
}

// Returns true if the content was out of view and is being brought back. The spring takes several
// frames, whereas the direct way also clears the momentum on the corrected axes, which would push
// the content out again.
bool ScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical) {
    // While the content is moving, it isn't measured again.
    if (!pressed_ && momentum_ == Vec3()) InvalidateContentBounds();
    Vec3 back = GetShiftIntoView();
    if (!horizontal) back.x = 0;
    if (!vertical) back.y = 0;
    // A squared length: shifts of up to about 0.32 units count as being in view.
    if (SqrLength(back) <= 0.1f) return false;
    if (!instant && dragEffect == DragEffect::MomentumAndSpring) {
        Vec3 to = object->position + back;
        PanelSpring::Begin(object, {std::round(to.x), std::round(to.y), to.z}, 8);
    } else {
        MoveRelative(back);
        if (std::abs(back.x) > 0.01f) momentum_.x = 0;
        if (std::abs(back.y) > 0.01f) momentum_.y = 0;
        wheel_ = 0;
    }
    return true;
}

// ---- motion
void ScrollView::DisableSpring() { PanelSpring::Stop(object); }

void ScrollView::StopScroll() {
    mayMove_ = false;
    momentum_ = {}; // otherwise the next turn of the wheel would continue the movement
    DisableSpring();
}

void ScrollView::SetMomentum(Vec3 momentum) {
    momentum_ = momentum;
    mayMove_ = true;
}

bool ScrollView::IsInSpringMovement() {
    auto spring = Get<PanelSpring>();
    return spring && spring->Enabled();
}

bool ScrollView::CanMove(bool horizontal) const {
    switch (movement) {
    case Movement::Horizontal: return horizontal;
    case Movement::Vertical: return !horizontal;
    case Movement::Unrestricted: return true;
    default: return (horizontal ? customMovement.x : customMovement.y) != 0;
    }
}

Vec3 ScrollView::AllowedPart(Vec3 d) const {
    // A projection if customMovement has length 1: with 0.6, 0.8, a drag by 5, 0 gives 1.8, 2.4.
    // Other lengths scale the result by their square.
    if (movement == Movement::Custom) return customMovement * Dot(d, customMovement);
    return {CanMove(true) ? d.x : 0, CanMove(false) ? d.y : 0, 0};
}

void ScrollView::Press(bool pressed) {
    pressed_ = pressed;
    if (pressed) {
        momentum_ = {};
        wheel_ = 0;
        // Remembered until the release, because a press without a drag must also let the content
        // return to its bounds.
        stoppedSpring_ |= IsInSpringMovement();
        DisableSpring();
        InvalidateContentBounds();
        Vec3 all = ContentBounds().Size(), view = Panel()->size;
        mayMove_ = !(disableDragIfFits && all.x <= view.x && all.y <= view.y);
    } else {
        bool wasDragged = std::exchange(dragged_, false), stoppedSpring = std::exchange(stoppedSpring_, false);
        if (restrictWithinPanel && (wasDragged || stoppedSpring))
            RestrictWithinBounds(dragEffect == DragEffect::None, CanMove(true), CanMove(false));
        if (wasDragged) Call(onDragFinished);
    }
}

void ScrollView::Drag(Vec2 pixels) {
    if (!pressed_) Press(true); // another finger has let go of the list
    // Returns before the touch loses its clicks, so content that fits can still be clicked after a
    // small movement.
    if (!mayMove_) return;
    if (UITouches->current) UITouches->current->clicks = UITouch::Never;
    if (!std::exchange(dragged_, true)) Call(onDragStarted);
    auto root = object->GetInParents<UIRoot>();
    float unit = root ? root->PixelsPerUnit() : 1;
    Vec3 delta = AllowedPart({pixels.x / unit, pixels.y / unit, 0});
    bool springs = dragEffect == DragEffect::MomentumAndSpring;
    // With the default momentumAmount this adds about 0.23 of each movement. ApplyMomentum lets
    // the sum fade while the finger is down, so it mostly reflects the last moments of the drag.
    momentum_ += delta * (0.01f * momentumAmount * 0.67f);
    if (iOSDragEmulation && springs && SqrLength(AllowedPart(GetShiftIntoView())) > 1) {
        delta *= 0.5f;
        momentum_ *= 0.5f;
    }
    MoveRelative(delta);
    if (!restrictWithinPanel) return;
    // With a spring, the content may stay outside until Press(false) sends it back. Otherwise it
    // is stopped at the edge during the drag.
    if (springs)
        OnOverscroll(GetShiftIntoView());
    else
        RestrictWithinBounds(true, CanMove(true), CanMove(false));
}

void ScrollView::Scroll(float wheelSteps) {
    DisableSpring();
    InvalidateContentBounds();
    mayMove_ = true;
    wheel_ += wheelSteps * scrollWheelFactor;
}

void ScrollView::ApplyMomentum() {
    // The share of momentum that remains after this frame. The exponential makes the result nearly
    // independent of the frame rate.
    float left = std::exp(-dampenStrength * Time::delta);
    if (pressed_) momentum_ *= left; // fades, so that a finger that has come to rest doesn't fling the content
    if (!mayMove_ || pressed_) return;
    constexpr float wheelPush = 36; // with the default settings, one step of the wheel scrolls by 60 units
    float turned = wheel_ * (1 - std::exp(-20 * Time::delta));
    wheel_ -= turned;
    // y points up, so a positive turn moves the content down and shows what is above.
    momentum_ += AllowedPart({1, -1, 0}) * (turned * wheelPush);
    if (SqrLength(momentum_) < 0.0001f) {
        momentum_ = {};
        wheel_ = 0;
        // mayMove_ stays set while the spring runs, so that onStoppedMoving is called only when
        // that has ended too.
        if (IsInSpringMovement()) return;
        mayMove_ = false;
        return Call(onStoppedMoving);
    }
    // The distance covered while the momentum decays during this frame. Over all frames it adds up
    // to momentum * 60 / dampenStrength: a wheel step gives 0.25 * 36 = 9, and 9 * 60 / 9 = 60
    // units. dampenStrength is a divisor, so it must not be 0.
    MoveRelative(momentum_ * ((1 - left) * 60 / dampenStrength));
    momentum_ *= left;
    if (restrictWithinPanel) RestrictWithinBounds(false, CanMove(true), CanMove(false));
    Call(onMomentumMove);
}

void ScrollView::AfterUpdate() {
    // Comes before the bars, so that they show this frame's position.
    ApplyMomentum();
    UpdateBar(horizontalBar, true);
    UpdateBar(verticalBar, false);
}

void ScrollView::UpdateBar(Ptr<ScrollBar> bar, bool horizontal) {
    if (!bar) return;
    Bounds all = ContentBounds();
    gfx::Rect view = Panel()->Region();
    float length = horizontal ? view.w : view.h, content = horizontal ? all.Size().x : all.Size().y;
    // The length hidden before the view, on the left or above. It is negative when the content is
    // pulled past its start.
    float before = horizontal ? view.x - all.min.x : all.max.y - view.y - view.h;
    bar->Show(before, content - length - before, length);
    bool wanted = showBars == ShowCondition::Always ||
                  (content > length + 1 && (showBars == ShowCondition::OnlyIfNeeded || pressed_ ||
                                               momentum_ != Vec3() || IsInSpringMovement()));
    // Fades in within a sixth of a second and out within a third.
    float step = Time::delta * (wanted ? 6.f : 3.f);
    bar->SetAlpha(std::clamp(bar->Alpha() + (wanted ? step : -step), 0.f, 1.f));
}
