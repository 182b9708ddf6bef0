#pragma once
#include "engine/object/component.h"

// Outdoors, either a compass that turns the camera back, or the way to the bird's-eye view. Holding it swaps the two.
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
    bool wasHeld = false; // then letting go is no tap
};
