#pragma once
#include "engine/object/component.h"

// Beside buttons that lead on from arranging. Whatever is in hand would then go back to where it was, which none of them
// says: so their "Child" is seen only while nothing is in hand, and the bar of the thing leads on from it.
class WithFreeHands final : public Component {
public:
    void Update() override;

private:
    Child<SceneObject> view{"Child"};
};
