#pragma once
#include "engine/ui/controls.h"

// Asks the player to confirm that they want to spend crystals. It is shown above the button. TDoubleClickButton creates
// it.
class CrystalUseConfirmWidget final : public Component {
public:
    void SetOnClickHandler(Action<> onClick) { msg->onClick = std::move(onClick); }
    void PlaceBelowButton(); // places it below the button instead

private:
    Child<TouchEvents> msg{"Child/Msg"};
    Child<SceneObject> tail{"Child/Msg/Tail"};
};
