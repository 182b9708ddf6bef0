#pragma once
#include "engine/ui/controls.h"

// Asks over a button whether the player really wants to spend crystals. TDoubleClickButton shows it.
class CrystalUseConfirmWidget final : public Component {
public:
    void SetOnClickHandler(Action<> onClick) { msg->onClick = std::move(onClick); }
    void StandBelow(); // the button

private:
    Child<TouchEvents> msg{"Child/Msg"};
    Child<SceneObject> tail{"Child/Msg/Tail"};
};
