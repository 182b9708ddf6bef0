// Lists of presets that are too long for a template's line: a file in assets/presets/, an entry for each.
//   ClearDay  lightColor=FFF2D8 lightIntensity=0.5
//     fogColor=A9DDF5
//   RainyDay  like=ClearDay lightIntensity=0.3 fogEnable            like: what it doesn't say is as in that one, above
// A preset is a struct that reads itself, in its .cpp:
//   void SkyPreset::Read(SettingsLine& line) {
//       name = line.name;
//       READ_SETTINGS(line, lightColor, lightIntensity, fogColor, fogEnable)
//   }
//   std::vector<SkyPreset> presets = ReadPresets<SkyPreset>("Sky");
#pragma once
#include "engine/assets/settings_file.h"
#include "engine/object/component_type.h"

// Gives each entry that has `like` the other one's settings. Throws when no entry above has that name.
std::vector<SettingsLine> WithInherited(std::vector<SettingsLine> entries);
std::string FileOfPresets(const std::string& name); // throws when there is none

template<class T> std::vector<T> ReadPresets(std::vector<SettingsLine> entries) {
    std::vector<T> presets;
    for (auto& entry : WithInherited(std::move(entries))) {
        presets.emplace_back().Read(entry);
        entry.Finish();
    }
    return presets;
}

// In the file's order. Throws when the file is missing, and with its line when a setting is unknown or wrong.
template<class T> std::vector<T> ReadPresets(const std::string& name) {
    return ReadPresets<T>(ReadSettings(FileOfPresets(name)));
}

// Reads each variable from the setting of its own name.
#define READ_SETTINGS(line, ...)                                                                                       \
    {                                                                                                                  \
        SettingsLine& settingsToRead = line;                                                                           \
        RF_EACH(RF_SETTING, __VA_ARGS__)                                                                               \
    }
#define RF_SETTING(f) settingsToRead.Read(#f, f);
