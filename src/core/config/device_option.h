#pragma once
#include "engine/rx/value.h"
#include <string>
#include <vector>

// An on/off option that this device keeps for its player. The declaration in GameConfig::CurrentSettings is all that it
// needs: it is loaded at the start, kept when the player chooses, and begins anew with the next account.
//   DeviceOption ShowPosyRain{Options, "Setting_ShowPosyRain", true};
// A check box names its key (docs/settings.md). Whoever has to do something at a change subscribes.
class DeviceOption final : public Value<bool> {
public:
    DeviceOption(std::vector<DeviceOption*>& all, std::string key, bool atFirst);
    using Value::operator=; // until the next start: nothing is kept
    void Choose(bool on);
    void Load(); // what was chosen last, if anything
    void Reset();

    const std::string Key; // in the preferences

private:
    const bool atFirst;
};
