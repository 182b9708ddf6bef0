// Files of entries, each with a name, then settings and flags. A # at the beginning of a word starts a comment.
//   "Custom/Tree - Transparent" queue=3000 blend=Mix twoSided
//     cutoff=0.5                                                      an indented line continues the entry above
#pragma once
#include "engine/object/loader.h"
#include <string>
#include <utility>
#include <vector>

// An entry of a settings file. Its values are written like the fields of components in assets/templates/.
class SettingsLine {
public:
    SettingsLine(std::string_view text, std::string where); // where: "clips/Train.txt:3", for errors
    void Continue(std::string_view text);                   // adds more settings to this entry
    void Inherit(const SettingsLine& other);                // adds the settings of `other` that this entry lacks

    std::string name; // empty: the text contained no words

    // Leaves `v` unchanged if the entry lacks the key. Throws if the value has the wrong type.
    template<class T> void Read(std::string_view key, T& v) {
        if (auto* text = Take(key)) Within(key, [&](Loader& none) { ReadField(v, *text, none); });
    }
    void CheckAllRead() const; // throws if a setting was never read, which means that its key is unknown
    [[noreturn]] void Fail(const std::string& why) const;

private:
    struct Setting {
        std::string key, value;
        bool taken = false;
    };
    void Add(const std::string& word);
    const std::string* Take(std::string_view key);
    template<class F> void Within(std::string_view key, F read) const {
        try {
            Loader none;
            read(none);
        } catch (const std::exception& e) {
            Fail(std::string(key) + ": " + e.what());
        }
    }
    std::string where_;
    std::vector<Setting> settings_;
};

std::vector<SettingsLine> ReadSettings(const std::string& file); // a file in assets/; throws if the file is missing
std::vector<SettingsLine> ReadAllSettings(const std::string& folder); // all files in a folder of assets/
std::vector<SettingsLine> ParseSettings(const std::string& text, const std::string& file);
