#pragma once
#include "engine/object/component.h"

// A button that is only shown outdoors. It is either a compass, which turns the camera back to north, or a button that
// opens the bird's-eye view. Holding it switches between the two.
class HUDViewButton final : public Component {
public:
    void UpdateViewButton();
    void UpdateCompass();
    void OnClickCompass();
    void OnPress(bool down);

    Child<SceneObject> needle{"Compass/Icon"};

private:
    Child<SceneObject> compass{"Compass"}, birdsEyeView{"BirdsEyeView"};
    int holdTimerID = 0;
    bool wasHeld = false; // the button was held, so its release doesn't count as a tap
};
