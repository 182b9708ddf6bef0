#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/ui/pivot.h"

// The corner or edge of the screen's safe area at which groups stand. It is there before they are first drawn.
class HUDEdge final : public Component {
public:
    Pivot side = Pivot::Center;
    void AfterUpdate() override;

private:
    Vec2 placedFor; // the screen's size
};

// A part of the HUD that leaves the screen by sliding to its side. It is in at 0,0, and switched off when it is out.
// A slide takes the place of the one under way, and only the time for the way that is left.
class HUDGroup final : public Component {
public:
    Pivot side = Pivot::Center; // whose safe area it must also cross
    Vec2 shrinkPosition;
    float expandTime = 0.5f;
    float shrinkTime = 0.5f;

    void Expand(Action<> onComplete = nullptr);
    void Shrink(bool noTween, Action<> onComplete = nullptr); // with a handler, a slide leaves it switched on

private:
    Vec3 AdjustShrinkPosition() const;
    float ShareIn() const; // 0: out, 1: in

    int tweenID = 0;
};
