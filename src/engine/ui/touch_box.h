#pragma once
#include "engine/ui/ui_walk.h"

// Makes its object touchable: a box in the units of the object. Without a size it is that of the widget beside it, or of
// all widgets below. What stands higher on the screen is touched first.
class TouchBox : public UIPart {
public:
    Vec3 size, offset;
    bool keepsDrags = false;     // a drag that begins here scrolls no list
    bool standsForWorld = false; // it is no screen: who touches it means the world behind it

    gfx::Rect Box() const;
    void Join(UIWalk& walk, UIWalk::Spot& spot) const override;
};
