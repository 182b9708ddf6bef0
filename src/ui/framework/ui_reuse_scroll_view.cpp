/*
 * Scrolls a panel's content by drag, wheel, momentum and spring, within bounds that are set from
 * outside. Press, Drag and Scroll take the input; AfterUpdate turns the remaining momentum and
 * wheel movement into motion once nothing is pressed. Direct movement goes through MoveRelative,
 * which keeps the object and the panel's clip in step. RestrictWithinBounds brings overshooting
 * content back, either immediately or through a PanelSpring.
 */
#include "ui/framework/ui_reuse_scroll_view.h"
#include "engine/object/component_type.h"
#include <algorithm>
#include <cmath>

COMPONENT(UIReuseScrollView, Component,
    (movement, dragEffect, restrictWithinPanel, disableDragIfFits, scrollWheelFactor, momentumAmount, dampenStrength,
        contentPivot))
COMPONENT(UIReuseDragScrollView, Component, (scrollView), (OnPress, OnDrag, OnScroll))

void UIReuseScrollView::Bounds::Include(Vec3 p) {
    min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
    max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
}

Ptr<LayerPanel> UIReuseScrollView::Panel() {
    if (!mPanel) mPanel = Get<LayerPanel>();
    return mPanel;
}

void UIReuseScrollView::Awake() { Panel()->clips = true; }

Vec3 UIReuseScrollView::Scrolled() { return Panel()->clipShift * -1; }

// The clip shifts against the object, so the visible window stays in place while the content
// moves. Moving by 10 in x adds 10 to the position and takes 10 from clipShift, and Scrolled then
// returns 10 more.
void UIReuseScrollView::MoveRelative(Vec3 by) {
    object->position = object->position + by;
    Panel()->clipShift = Panel()->clipShift + by * -1;
}

// The offset is absolute: if the content is scrolled by 30, ScrollTo 50 moves it by 20.
void UIReuseScrollView::ScrollTo(Vec3 offset) { MoveRelative(offset + Scrolled() * -1); }

void UIReuseScrollView::ResetPosition() {
    DisableSpring();
    mMomentum = {};
    Vec3 at = PivotOffset(contentPivot), view = Panel()->size;
    // Only the part that doesn't fit the view counts, and it is 0 if everything fits. Content 500
    // wide in a view of 300 leaves 200, so a pivot x of 0.5 scrolls to -100.
    float width = std::max(0.f, bounds.max.x - bounds.min.x - view.x),
          height = std::max(0.f, bounds.max.y - bounds.min.y - view.y);
    ScrollTo({-width * at.x, height * (1 - at.y), 0});
}

bool UIReuseScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical) {
    if (!Panel()) return false;
    Vec3 back = mPanel->ShiftIntoView(bounds.min, bounds.max);
    if (!horizontal) back.x = 0;
    if (!vertical) back.y = 0;
    // The length is squared, so an overshoot of up to about 0.3 units counts as being inside.
    if (SqrLength(back) <= 0.1f) return false;
    if (!instant && dragEffect == DragEffect::MomentumAndSpring) {
        auto spring = Get<PanelSpring>();
        if (!spring) spring = object->Add<PanelSpring>();
        Vec3 to = object->position + back;
        spring->target = {std::round(to.x), std::round(to.y), to.z};
        spring->strength = 8;
        spring->SetEnabled(true);
    } else {
        MoveRelative(back);
        // Only the corrected axis loses its momentum, so the content can keep gliding along the
        // other one.
        if (std::abs(back.x) > 0.01f) mMomentum.x = 0;
        if (std::abs(back.y) > 0.01f) mMomentum.y = 0;
        mScroll = 0;
    }
    return true;
}

void UIReuseScrollView::DisableSpring() {
    if (auto spring = Get<PanelSpring>()) spring->SetEnabled(false);
    mSpringDirection = None;
}

bool UIReuseScrollView::IsInSpringMovement() {
    auto spring = Get<PanelSpring>();
    return spring && spring->Enabled();
}

bool UIReuseScrollView::CanMove(bool horizontal) const {
    switch (movement) {
    case Movement::Horizontal: return horizontal;
    case Movement::Vertical: return !horizontal;
    case Movement::Unrestricted: return true;
    default: return (horizontal ? customMovement.x : customMovement.y) != 0;
    }
}

Vec3 UIReuseScrollView::Allowed(Vec3 d) const {
    if (movement == Movement::Custom) {
        // Projects the drag onto customMovement. With {1, 0, 0}, a drag of (3, 4) becomes (3, 0).
        // The vector's length counts twice: with {2, 0, 0}, the same drag gives 12.
        float along = d.x * customMovement.x + d.y * customMovement.y;
        return customMovement * along;
    }
    return {CanMove(true) ? d.x : 0, CanMove(false) ? d.y : 0, 0};
}

void UIReuseScrollView::CheckSpringDirection() {
    Vec3 back = mPanel->ShiftIntoView(bounds.min, bounds.max);
    // The first direction is kept until the horizontal overshoot is down to 1 unit or less; only
    // then can a new one be chosen.
    if (std::abs(back.x) <= 1)
        mSpringDirection = None;
    else if (mSpringDirection == None)
        mSpringDirection = back.x >= 0 ? Right : Left;
}

void UIReuseScrollView::Press(bool pressed) {
    mPressed = pressed;
    if (pressed) {
        mMomentum = {};
        mScroll = 0;
        DisableSpring();
        Vec3 view = Panel()->size;
        bool fits = bounds.max.x - bounds.min.x <= view.x && bounds.max.y - bounds.min.y <= view.y;
        mShouldMove = !(disableDragIfFits && fits);
    } else if (std::exchange(mDragStarted, false)) {
        // Reached only if a drag had started, so a plain tap neither moves the content nor calls
        // onDragFinished.
        if (restrictWithinPanel) RestrictWithinBounds(dragEffect == DragEffect::None, CanMove(true), CanMove(false));
        Call(onDragFinished);
    }
}

void UIReuseScrollView::Drag(Vec3 delta) {
    if (!mPressed || !mShouldMove) return;
    if (!std::exchange(mDragStarted, true)) Call(onDragStarted);
    delta = Allowed(delta);
    bool springs = dragEffect == DragEffect::MomentumAndSpring;
    // With the default momentumAmount of 35 the factor is about 0.23, so a drag of 10 units adds
    // about 2.3.
    mMomentum = mMomentum + delta * (0.01f * momentumAmount * 0.67f);
    // More than 1 unit outside the bounds, the content follows at half speed and the gathered
    // momentum is halved with each drag event, which feels like resistance.
    if (iOSDragEmulation && springs && SqrLength(Panel()->ShiftIntoView(bounds.min, bounds.max)) > 1) {
        delta = delta * 0.5f;
        mMomentum = mMomentum * 0.5f;
    }
    MoveRelative(delta);
    if (!restrictWithinPanel) return;
    if (!springs)
        RestrictWithinBounds(true, CanMove(true), CanMove(false));
    else if (CanMove(true))
        CheckSpringDirection();
}

void UIReuseScrollView::Scroll(float delta) {
    DisableSpring();
    // No press comes before a wheel event, so without this AfterUpdate would return early and the
    // wheel would do nothing.
    mShouldMove = true;
    mScroll += delta * scrollWheelFactor;
}

void UIReuseScrollView::AfterUpdate() {
    if (!mShouldMove || mPressed) return;
    mMomentum = mMomentum + Allowed(Vec3{1, 1, 0}) * (-mScroll * 0.05f);
    // The wheel movement fades with time: a frame of 0.02 s keeps 60% of it, and one of 0.05 s or
    // longer keeps nothing.
    mScroll *= std::max(0.f, 1 - 20 * Time::delta);
    if (SqrLength(mMomentum) < 0.0001f) {
        mMomentum = {};
        mScroll = 0;
        // mShouldMove stays set while the spring is running, so onStoppedMoving waits until the
        // content has really come to rest.
        if (IsInSpringMovement()) return;
        mShouldMove = false;
        return Call(onStoppedMoving);
    }
    // Momentum is the distance per 1/60 s and decays exponentially. The move below is the exact
    // sum of that decay over the frame, so the distance doesn't depend on the frame rate. With a
    // strength of 9 and a frame of 1/60 s, `left` is about 0.86 and the content moves about 0.93
    // of the momentum.
    float left = std::exp(-dampenStrength * Time::delta);
    MoveRelative(mMomentum * ((1 - left) * 60 / dampenStrength));
    mMomentum = mMomentum * left;
    if (restrictWithinPanel) RestrictWithinBounds(false, CanMove(true), CanMove(false));
    Call(onMomentumMove);
}

void UIReuseDragScrollView::Start() {
    // Begins at its own object and climbs to the nearest scroll view. One that is already assigned
    // is kept.
    for (auto o = object; o && !scrollView; o = o->Parent()) scrollView = o->Get<UIReuseScrollView>();
}
