#pragma once
#include "foundation/files/ini_file.h"

// Settings that come with the game in assets/NAME.ini. A file of the same name in the data folder can override them.
//   ShippedSettings deployment("deployment.ini");   std::string url = deployment.Get("EntryMetaUrl");
class ShippedSettings {
public:
    explicit ShippedSettings(const std::string& file);
    std::string Get(const std::string& section, const std::string& key) const; // empty: not set
    std::string Get(const std::string& key) const { return Get("", key); }
    void Set(const std::string& section, const std::string& key, std::string value) { own.Set(section, key, value); }

private:
    IniFile shipped, own;
};
