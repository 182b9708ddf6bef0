#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Brings players and visitors to a town, and takes them away.
class Train final : public Component { // TODO its journey, its passenger, smoke and lights
public:
    NESTED_ENUM(E_TRAIN_STATE, NONE, ARRIVAL, STOP, DEPARTURE);
    E_TRAIN_STATE trainState = E_TRAIN_STATE::NONE;

    void EnableSmoke(bool /*viaTunnel*/) {}
    void DisableSmoke(bool /*viaTunnel*/) {}
    void ApplyLuminance(float /*pointLightValue*/, float /*glowValue*/) {}
};
