#pragma once
#include "foundation/states/state_base.h"
#include "state/session/ui_state.h"

// One way for the player to work with the screen: what touches do, how far they reach, who moves the camera.
class UIStateBase : public StateBaseEx { // TODO the answers to touches
public:
    explicit UIStateBase(UIState id) : StateBaseEx(int(id)) {}

    virtual bool HasCameraStateControl() const { return false; } // it picks the camera's state itself
    virtual bool IsChoosingCoverings() const { return false; }   // wallpapers, floors or partitions
};
