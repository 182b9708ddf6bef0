#pragma once
#include "engine/object/component.h"

class DeviceOption;

// Makes a check box stand for an option of this device.
class OptionCheck final : public Component {
public:
    std::string option; // its key
    void OnToggle();
    void Start() override;

private:
    DeviceOption& Option() const;
};
