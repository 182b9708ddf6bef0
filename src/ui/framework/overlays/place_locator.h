#pragma once
#include "ui/framework/popups/popup_base_type0.h"

// Base of the markers that lead the player to a place in the town. A marker is at that place or, if the place is out of
// view, at the edge of the screen with an arrow pointing to it. A tap moves the camera there.
class PlaceLocator : public PopupBaseType0 {
public:
    void PointAt(Ptr<SceneObject> place, float seconds); // hides after `seconds`; each call restarts the countdown
    void OnClick();

protected:
    void OnUpdateState() override;

private:
    void UpdatePosition();

    Child<SceneObject> pointer{"Child/Pointer"};
    Ptr<SceneObject> attachTo;
};
