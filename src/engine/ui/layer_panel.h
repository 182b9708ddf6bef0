#pragma once
#include "engine/ui/pivot.h"
#include "engine/ui/ui_walk.h"

// A layer of widgets: panels with a higher depth cover the others. One that clips shows only what is in its region.
// Switched off, it hides all its widgets.
class LayerPanel : public UIPart {
public:
    int depth = 0;
    float alpha = 1;
    Vec3 size, center;
    bool clips = false;
    bool touchable = true;    // false: touches pass through all below it
    bool interactable = true; // false: what is below it takes touches, and hears nothing of them, nor of keys
    Vec2 softness;            // width of the region's soft edges
    Action<Ptr<LayerPanel>> onClipMove;

    Vec3 ClipShift() const { return clipShift_; }
    void SetClipShift(Vec3 shift); // moves the region, not the content
    gfx::Rect Region() const;      // shift included, in own units
    // What moves a box of content back into the region; one that has room there goes to the side of `rest`.
    Vec3 ShiftIntoView(Vec3 min, Vec3 max, Pivot rest = Pivot::TopLeft) const;
    bool OpensLayer() const override { return true; }
    void Join(UIWalk& walk, UIWalk::Spot& spot) const override;

private:
    Vec3 clipShift_;
};

// Draws its panel to a place like a spring, then switches itself off.
class PanelSpring : public Component {
public:
    Vec3 target;
    float strength = 10;
    Action<> onFinished;

    static Ptr<PanelSpring> Begin(Ptr<SceneObject> panel, Vec3 target, float strength);
    static void Stop(Ptr<SceneObject> panel);
    void Update() override;
};
