#pragma once
#include "engine/ui/controls.h"

// Asks the player to confirm that they want to spend crystals. TDoubleClickButton shows it above the button.
class CrystalUseConfirmWidget final : public Component {
public:
    Child<TouchEvents> msg{"Child/Msg"}; // a tap on it confirms

    void SetOnClickHandler(Action<> onClick) { msg->onClick = std::move(onClick); }
    void PlaceBelowButton(); // moves the question from above the button to below it

private:
    Child<SceneObject> tail{"Child/Msg/Tail"};
};
