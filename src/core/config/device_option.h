#pragma once
#include "engine/rx/value.h"
#include <string>
#include <vector>

// An on/off option saved on this device. Declaring it in GameConfig::CurrentSettings is enough: it is loaded at
// startup, saved when the player changes it, and reset when the account changes.
//   DeviceOption ShowPosyRain{Options, "Setting_ShowPosyRain", true};
// Check boxes refer to options by key (docs/settings.md). Code that has to react to a change subscribes to the option.
class DeviceOption final : public Value<bool> {
public:
    DeviceOption(std::vector<DeviceOption*>& all, std::string key, bool defaultValue);
    using Value::operator=; // changes the option until the game is restarted, without saving it
    void Choose(bool on);
    void Load(); // loads the last saved choice, if there is one
    void Reset();

    const std::string Key; // the option is saved under this name

private:
    const bool defaultValue;
};
