/*
 * Declares the scroll view and a small forwarder that passes a cell's input to it. The bounds have
 * to be set before positions are reset or restricted, because both are computed from them. Input
 * follows the order Press(true), Drag, Press(false): a Drag without a press is ignored, while
 * Scroll works without one.
 */
#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/pivot.h"

// The scroll view of a recycling grid: the grid tells its content's bounds, nothing is measured.
class UIReuseScrollView : public Component {
public:
    NESTED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom)
    NESTED_ENUM(DragEffect, None, Momentum, MomentumAndSpring)
    enum ESPRING_DIRECTION { None, Left, Right };
    struct Bounds {
        Vec3 min, max;
        void Include(Vec3 p);
    };

    Movement movement = Movement::Horizontal;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    bool restrictWithinPanel = true, disableDragIfFits = false, iOSDragEmulation = true;
    // dampenStrength is a divisor in AfterUpdate, so it must be above 0. Higher values stop the
    // glide sooner.
    float scrollWheelFactor = 0.25f, momentumAmount = 35, dampenStrength = 9;
    // Read only if the movement is Custom. An axis with the value 0 can't move.
    Vec3 customMovement{1, 0, 0};
    Pivot contentPivot = Pivot::TopLeft;
    Action<> onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;
    // Changing the bounds doesn't move the content by itself; ResetPosition or
    // RestrictWithinBounds applies them.
    Bounds bounds;

    Ptr<LayerPanel> Panel();
    Vec3 Scrolled(); // how far the content has moved from its place
    void ScrollTo(Vec3 offset);
    void MoveRelative(Vec3 by);
    void ResetPosition();
    // Returns true if the content was outside and has been moved back or is now springing back.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    void DisableSpring();
    // Ends the motion without calling onStoppedMoving.
    void StopScroll() {
        mShouldMove = false;
        DisableSpring();
    }
    bool IsInSpringMovement();
    // Updated only by drags with MomentumAndSpring in a view that can move horizontally.
    ESPRING_DIRECTION SpringDirection() const { return mSpringDirection; }

    void Press(bool pressed); // input, also from the cells
    void Drag(Vec3 delta);
    void Scroll(float delta);

    void Awake() override;
    void AfterUpdate() override;

private:
    bool CanMove(bool horizontal) const;
    Vec3 Allowed(Vec3 delta) const;
    void CheckSpringDirection();

    Ptr<LayerPanel> mPanel;
    Vec3 mMomentum;
    // Wheel movement that AfterUpdate hasn't used up yet.
    float mScroll = 0;
    bool mPressed = false, mDragStarted = false, mShouldMove = false;
    ESPRING_DIRECTION mSpringDirection = None;
};

// On a cell: hands its drags to the scroll view around it.
class UIReuseDragScrollView : public Component {
public:
    Ptr<UIReuseScrollView> scrollView;
    void Start() override;
    void OnPress(bool pressed) {
        if (scrollView) scrollView->Press(pressed);
    }
    void OnDrag(Vec3 delta) {
        if (scrollView) scrollView->Drag(delta);
    }
    void OnScroll(float delta) {
        if (scrollView) scrollView->Scroll(delta);
    }
};
