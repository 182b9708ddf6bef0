#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/ui/pivot.h"

// Keeps its object, the parent of HUD groups, at a corner or edge of the screen's safe area. It is in place before the
// groups are first drawn.
class HUDEdge final : public Component {
public:
    Pivot side = Pivot::Center;
    void AfterUpdate() override;

private:
    Vec2 placedFor; // the screen's size when the object was last placed
};

// A part of the HUD that slides in and out at its side of the screen. Its position is 0,0 while it is shown. It is
// inactive while it is hidden. A new slide replaces a running one and takes less time if less distance is left.
class HUDGroup final : public Component {
public:
    Pivot side = Pivot::Center; // the group leaves the screen on this side, past the safe area's margin
    Vec2 shrinkPosition;
    float expandTime = 0.5f;
    float shrinkTime = 0.5f;

    void Expand(Action<> onComplete = nullptr);
    // After the slide, calls `onComplete` or, if that is null, deactivates the object. Without a slide, does both.
    void Shrink(bool noTween, Action<> onComplete = nullptr);

private:
    Vec3 AdjustShrinkPosition() const;
    float ExpandedFraction() const; // how far the group has slid in, from 0 to 1

    int tweenID = 0;
};
