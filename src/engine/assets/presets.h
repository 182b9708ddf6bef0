// Lists of presets that are too long for a template. Each is a file in assets/presets/, with an entry per preset.
//   ClearDay  lightColor=FFF2D8 lightIntensity=0.5
//     fogColor=A9DDF5
//   RainyDay  like=ClearDay lightIntensity=0.3 fogEnable      like: copies all other settings from that earlier entry
// A preset is a struct that reads itself, in its .cpp:
//   void SkyPreset::Read(SettingsLine& line) {
//       name = line.name;
//       READ_SETTINGS(line, lightColor, lightIntensity, fogColor, fogEnable)
//   }
//   std::vector<SkyPreset> presets = ReadPresets<SkyPreset>("Sky");
#pragma once
#include "engine/assets/settings_file.h"
#include "engine/object/component_type.h"

// Fills in the settings that an entry with `like` lacks, from the earlier entry that it names. Throws if there is none.
std::vector<SettingsLine> WithInherited(std::vector<SettingsLine> entries);
std::string FileOfPresets(const std::string& name); // throws if the file doesn't exist

template<class T> std::vector<T> ReadPresets(std::vector<SettingsLine> entries) {
    std::vector<T> presets;
    for (auto& entry : WithInherited(std::move(entries))) {
        presets.emplace_back().Read(entry);
        entry.CheckAllRead();
    }
    return presets;
}

// Returns the presets in the file's order. Throws if the file is missing. Also throws, naming the line, if a setting is
// unknown or wrong.
template<class T> std::vector<T> ReadPresets(const std::string& name) {
    return ReadPresets<T>(ReadSettings(FileOfPresets(name)));
}

// Reads each variable from the setting with the same name.
#define READ_SETTINGS(line, ...)                                                                                       \
    {                                                                                                                  \
        SettingsLine& settingsToRead = line;                                                                           \
        RF_EACH(RF_SETTING, __VA_ARGS__)                                                                               \
    }
#define RF_SETTING(f) settingsToRead.Read(#f, f);
