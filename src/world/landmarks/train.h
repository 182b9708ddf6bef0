#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/object/vec2.h"

// Brings players and visitors to a town, and takes them away.
class Train final : public Component { // TODO its journey, its passenger, smoke and lights
public:
    NESTED_ENUM(E_TRAIN_STATE, NONE, ARRIVAL, STOP, DEPARTURE);
    E_TRAIN_STATE trainState = E_TRAIN_STATE::NONE;
    Ptr<SceneObject> socketObject; // where the passenger is

    Ptr<SceneObject> GetTrainSocket() const { return socketObject; }
    Vec2 GetPassengerLogicPos() const;
    float GetPassengerHeight() const; // of the ground there
    Vec2 GetBoardingLogicPos() const; // on the platform, another place each time

    void EnableSmoke(bool /*viaTunnel*/) {}
    void DisableSmoke(bool /*viaTunnel*/) {}
    void ApplyLuminance(float /*pointLightValue*/, float /*glowValue*/) {}
};
