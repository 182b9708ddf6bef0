#pragma once
#include "engine/math/bounds.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/pivot.h"

class ScrollBar;

// Moves the content of its panel under the finger, with momentum and a spring at its ends. A drag that begins on anything
// below it scrolls it, unless a TouchBox there keeps its drags.
class ScrollView : public Component {
public:
    NESTED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom)
    NESTED_ENUM(DragEffect, None, Momentum, MomentumAndSpring)
    NESTED_ENUM(ShowCondition, Always, OnlyIfNeeded, WhenDragging)

    Movement movement = Movement::Horizontal;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    bool restrictWithinPanel = true, disableDragIfFits = false, iOSDragEmulation = true; // slower past the ends
    float scrollWheelFactor = 0.25f, momentumAmount = 35, dampenStrength = 9;
    Vec3 customMovement{1, 0, 0};
    Pivot contentPivot = Pivot::TopLeft; // where the content starts
    Ptr<ScrollBar> horizontalBar, verticalBar;
    ShowCondition showBars = ShowCondition::OnlyIfNeeded;
    Action<> onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;

    static Ptr<ScrollView> Of(Ptr<SceneObject> touched); // what a drag of this object scrolls; null: nothing

    Ptr<LayerPanel> Panel();
    virtual Bounds ContentBounds();              // in own units, measured when it may have changed
    void ContentChanged() { measured_ = false; } // a press, a layout below it and a new position say so themselves
    Vec3 Scrolled();                             // how far the content has moved from its place
    void ScrollTo(Vec3 offset);
    void MoveRelative(Vec3 by);
    void ResetPosition();
    void SetDragAmount(float x, float y); // 0 the left or upper end, 1 the other
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    virtual void DisableSpring();
    void StopScroll();
    bool IsInSpringMovement();
    bool IsDragged() const { return dragged_; }
    Vec3 Momentum() const { return momentum_; }
    void SetMomentum(Vec3 momentum);

    void Press(bool pressed); // input
    void Drag(Vec2 pixels);
    void Scroll(float wheelSteps);

    void Awake() override;
    void Start() override;
    void AfterUpdate() override;

protected:
    virtual void DraggedTo(Vec3 /*outside*/) {} // how far the content is past its ends
    bool CanMove(bool horizontal) const;

private:
    Vec3 Allowed(Vec3 delta) const;
    Vec3 ShiftIntoView();
    void Glide();
    void UpdateBar(Ptr<ScrollBar> bar, bool horizontal);

    Ptr<LayerPanel> panel_;
    Bounds bounds_;
    Vec3 momentum_;
    float wheel_ = 0;
    bool measured_ = false, pressed_ = false, dragged_ = false, mayMove_ = false;
};

// Hands the drags of its object to a scroll view that does not stand above it.
class DragRelay : public Component {
public:
    Ptr<ScrollView> scrollView;
};
