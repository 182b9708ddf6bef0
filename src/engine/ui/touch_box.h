#pragma once
#include "engine/ui/ui_walk.h"

// Makes its object touchable: a box in the units of the object. Without a size it is that of the widget beside it, or of
// all widgets below. What stands higher on the screen is touched first.
class TouchBox : public UIPart {
public:
    // A backdrop lies behind a screen, and a tap on it closes that. A clear one is itself no screen: whoever touches it means
    // what he sees behind it.
    NESTED_ENUM(Backdrop, None, Dim, Clear)

    Vec3 size, offset;
    bool keepsDrags = false; // a drag that begins here scrolls no list
    Backdrop backdrop = Backdrop::None;
    // What a touch here is meant for, when it is another widget, as the button that a price belongs to. While that takes no
    // touches, this takes none either.
    Ptr<SceneObject> partOf;

    gfx::Rect Box() const;
    Ptr<SceneObject> Touched() const; // who hears of a touch within the box; null: it goes through
    void Join(UIWalk& walk, UIWalk::Spot& spot) const override;
};
