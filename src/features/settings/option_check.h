#pragma once
#include "engine/object/component.h"

class DeviceOption;

// Connects the check box on the same object with an option of this device.
class OptionCheck final : public Component {
public:
    std::string option; // the option's key
    void OnToggle();
    void Start() override;

private:
    DeviceOption& Option() const;
};
