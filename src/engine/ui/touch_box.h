#pragma once
#include "engine/ui/ui_walk.h"

// Makes its object touchable. Without a size, the box is that of the object's widget or clipping panel. If it has
// neither, the box encloses all child widgets. Where boxes overlap, the topmost one is touched.
class TouchBox : public UIPart {
public:
    // A backdrop lies behind a screen, such as a menu, and a tap on it closes that screen. A clear backdrop doesn't
    // count as a screen itself, because a player who touches it is aiming at what is visible behind it.
    NESTED_ENUM(Backdrop, None, Dim, Clear)

    Vec3 size, offset;       // in local coordinates
    bool keepsDrags = false; // a drag that begins here doesn't scroll a list
    Backdrop backdrop = Backdrop::None;
    // If set, this object receives the touches instead. A price, for example, passes them on to its button. While that
    // object ignores touches, so does this box.
    Ptr<SceneObject> partOf;

    gfx::Rect Box() const;
    Ptr<SceneObject> Receiver() const; // the object that receives touches on this box; null: they pass through
    void AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const override;
};
