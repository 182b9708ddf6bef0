#pragma once
#include "engine/math/bounds.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/pivot.h"

class ScrollBar;

// Scrolls the content of its panel with the finger, with momentum and a spring at the ends. A drag that begins on any
// of its child objects scrolls the view, unless that object's TouchBox keeps its drags.
class ScrollView : public Component {
public:
    NESTED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom)
    NESTED_ENUM(DragEffect, None, Momentum, MomentumAndSpring)
    NESTED_ENUM(ShowCondition, Always, OnlyIfNeeded, WhenDragging)

    Movement movement = Movement::Horizontal;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    // iOSDragEmulation: the finger moves the content more slowly past its ends.
    bool restrictWithinPanel = true, disableDragIfFits = false, iOSDragEmulation = true;
    float scrollWheelFactor = 0.25f, momentumAmount = 35, dampenStrength = 9;
    Vec3 customMovement{1, 0, 0};
    Pivot contentPivot = Pivot::TopLeft; // where the content starts
    Ptr<ScrollBar> horizontalBar, verticalBar;
    ShowCondition showBars = ShowCondition::OnlyIfNeeded;
    Action<> onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;

    static Ptr<ScrollView> Of(Ptr<SceneObject> touched); // the view that scrolls when `touched` is dragged, or null

    Ptr<LayerPanel> Panel();
    virtual Bounds ContentBounds(); // in local coordinates; only measured again if it may have changed
    // Call this when the content has changed. Layouts and touches call it themselves.
    void InvalidateContentBounds() { measured_ = false; }
    Vec3 ScrollOffset(); // how far the content has moved from its original position
    void ScrollTo(Vec3 offset);
    void MoveRelative(Vec3 by);
    void ResetPosition();
    void SetDragAmount(float x, float y); // 0: left or upper end, 1: right or lower end
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    virtual void DisableSpring();
    void StopScroll();
    bool IsInSpringMovement();
    bool IsDragged() const { return dragged_; }
    Vec3 Momentum() const { return momentum_; }
    void SetMomentum(Vec3 momentum);

    // The player's input, as reported by TouchRouter.
    void Press(bool pressed);
    void Drag(Vec2 pixels);
    void Scroll(float wheelSteps);

    void Awake() override;
    void Start() override;
    void AfterUpdate() override;

protected:
    virtual void OnOverscroll(Vec3 /*outside*/) {} // outside: the shift that moves the content back into view
    bool CanMove(bool horizontal) const;

private:
    Vec3 AllowedPart(Vec3 delta) const;
    Vec3 GetShiftIntoView();
    void ApplyMomentum();
    void UpdateBar(Ptr<ScrollBar> bar, bool horizontal);

    Ptr<LayerPanel> panel_;
    Bounds bounds_;
    Vec3 momentum_;
    float wheel_ = 0;
    bool measured_ = false, pressed_ = false, dragged_ = false, mayMove_ = false;
    bool stoppedSpring_ = false; // by the press
};

// Makes drags of its object scroll a view that the object isn't a child of.
class DragRelay : public Component {
public:
    Ptr<ScrollView> scrollView;
};
