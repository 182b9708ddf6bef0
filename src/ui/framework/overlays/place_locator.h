#pragma once
#include "ui/framework/popups/popup_base_type0.h"

// Base of the markers that lead to a place of the town: each stands there or, while that is out of view, at the edge of the
// screen with an arrow that points at it. A tap takes the camera there.
class PlaceLocator : public PopupBaseType0 {
public:
    void PointAt(Ptr<SceneObject> place, float seconds); // then it hides itself; counted anew at each call
    void OnClick();

protected:
    void OnUpdateState() override;

private:
    void UpdatePosition();

    Child<SceneObject> pointer{"Child/Pointer"};
    Ptr<SceneObject> attachTo;
};
