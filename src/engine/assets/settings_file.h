// Files of entries: a name, then settings and flags. A comment begins with # where a word would.
//   "Custom/Tree - Transparent" queue=3000 blend=Mix twoSided
//     cutoff=0.5                                                      an indented line goes on with the entry above
#pragma once
#include "engine/object/loader.h"
#include <string>
#include <utility>
#include <vector>

// One such entry. Values are read like the fields of a template.
class SettingsLine {
public:
    SettingsLine(std::string_view text, std::string where); // where: "clips/Train.txt:3", for errors
    void Continue(std::string_view text);                   // with further settings
    void Inherit(const SettingsLine& other);                // takes those of its settings that this entry lacks

    std::string name; // empty: the text had no word

    // Leaves `v` as it is when the entry lacks the key; throws when the value is none of its type.
    template<class T> void Read(std::string_view key, T& v) {
        if (auto* text = Take(key)) Within(key, [&](Loader& none) { ReadField(v, *text, none); });
    }
    void Finish() const; // throws when a setting has not been read: nobody knows it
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

std::vector<SettingsLine> ReadSettings(const std::string& file);      // of assets/; throws when there is none
std::vector<SettingsLine> ReadAllSettings(const std::string& folder); // of all its files, such as one for each subject
std::vector<SettingsLine> ParseSettings(const std::string& text, const std::string& file);
