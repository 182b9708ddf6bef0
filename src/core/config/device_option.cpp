/*
 * Keeps an on/off option in step with the device's preferences, where it is stored as 1 or 0.
 */
#include "core/config/device_option.h"
#include "engine/app/preferences.h"

DeviceOption::DeviceOption(std::vector<DeviceOption*>& all, std::string key, bool atFirst)
    : Value(atFirst), Key(std::move(key)), defaultValue(atFirst) {
    all.push_back(this);
}

void DeviceOption::Choose(bool on) {
    Preferences::SetInt(Key, on);
    Set(on);
}

// If no choice has been saved, the current value stays.
void DeviceOption::Load() { Set(Preferences::GetInt(Key, Get()) > 0); }

void DeviceOption::Reset() {
    Preferences::Delete(Key);
    Set(defaultValue);
}
