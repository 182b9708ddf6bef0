#pragma once
#include "engine/ui/pivot.h"
#include "engine/ui/ui_walk.h"

// A layer of widgets. Panels with a higher depth cover the others. A panel that clips only shows what is in its region,
// and a disabled panel hides all its widgets.
class LayerPanel : public UIPart {
public:
    int depth = 0;
    float alpha = 1;
    Vec3 size, center;
    bool clips = false;
    bool touchable = true;    // false: touches pass through all its widgets
    bool interactable = true; // false: its widgets block touches, but don't react to them or to keys
    Vec2 softness;            // width of the region's soft edges
    Action<Ptr<LayerPanel>> onClipMove;

    Vec3 ClipShift() const { return clipShift_; }
    void SetClipShift(Vec3 shift); // moves the region, not the content
    gfx::Rect Region() const;      // in local coordinates, including the shift
    // Returns the shift that moves a box of content back into the region. A box that fits into it is aligned to `rest`.
    Vec3 GetShiftIntoView(Vec3 min, Vec3 max, Pivot rest = Pivot::TopLeft) const;
    bool OpensLayer() const override { return true; }
    void AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const override;

private:
    Vec3 clipShift_;
};

// Pulls its panel to a position like a spring, and then disables itself.
class PanelSpring : public Component {
public:
    Vec3 target;
    float strength = 10;
    Action<> onFinished;

    static Ptr<PanelSpring> Begin(Ptr<SceneObject> panel, Vec3 target, float strength);
    static void Stop(Ptr<SceneObject> panel);
    void Update() override;
};
