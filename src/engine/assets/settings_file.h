// Files of lines such as   "Custom/Tree - Transparent" queue=3000 blend=Mix twoSided   with comments after #.
#pragma once
#include "engine/object/loader.h"
#include <string>
#include <utility>
#include <vector>

// One such line: a name, then settings and flags. Values are read like the fields of a template.
struct SettingsLine {
    std::string name;
    template<class T> void Read(std::string_view key, T& v) {
        Loader none;
        if (auto* text = Take(key)) ReadField(v, *text, none);
    }
    void Finish() const; // throws when a setting has not been read: nobody knows it

private:
    friend std::vector<SettingsLine> ReadSettings(const std::string& file);
    const std::string* Take(std::string_view key);
    struct Setting {
        std::string key, value;
        bool taken;
    };
    std::vector<Setting> settings_;
};
std::vector<SettingsLine> ReadSettings(const std::string& file); // of assets/; throws when there is none
