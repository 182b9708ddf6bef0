/*
 * Turns text into SettingsLine entries. ParseSettings splits the text into lines, and Words splits
 * each line into a name and settings. Readers then take values by key, which marks them, so that
 * CheckAllRead can report what nobody asked for.
 */
#include "engine/assets/settings_file.h"
#include "engine/assets/assets.h"
#include <algorithm>
#include <sstream>
#include <stdexcept>

static std::vector<std::string> Words(std::string_view line) { // a word can have a "quoted part" with spaces
    std::vector<std::string> words;
    bool quoted = false, inside = false;
    for (char c : line) {
        // Inside a word, # is an ordinary character, so color=#FFF keeps its value.
        if (!inside && c == '#') break;
        bool blank = !quoted && (c == ' ' || c == '\r' || c == '\t');
        if (!blank && !inside) words.emplace_back();
        inside = !blank;
        // The quotes themselves are dropped, but they do start a word: a="b c" becomes the one
        // word a=b c, and "" an empty word.
        if (c == '"')
            quoted = !quoted;
        else if (inside)
            words.back() += c;
    }
    return words;
}

SettingsLine::SettingsLine(std::string_view text, std::string where) : where_(std::move(where)) {
    auto words = Words(text);
    if (!words.empty()) name = words[0];
    for (size_t i = 1; i < words.size(); ++i) Add(words[i]);
}

void SettingsLine::Continue(std::string_view text) {
    for (auto& word : Words(text)) Add(word);
}

void SettingsLine::Add(const std::string& word) {
    size_t equals = word.find('=');
    // Splits at the first equals sign, so a=b=c has the key a and the value b=c. A flag such as
    // twoSided gets the value "1".
    settings_.push_back({word.substr(0, equals), equals == word.npos ? "1" : word.substr(equals + 1)});
}

void SettingsLine::Inherit(const SettingsLine& other) {
    for (auto& setting : other.settings_)
        if (std::ranges::find(settings_, setting.key, &Setting::key) == settings_.end()) settings_.push_back(setting);
}

const std::string* SettingsLine::Take(std::string_view key) {
    // Finds the first setting with this key. If a key is written twice, the second is never
    // marked, and CheckAllRead rejects the entry.
    auto setting = std::ranges::find(settings_, key, &Setting::key);
    if (setting == settings_.end()) return nullptr;
    setting->taken = true;
    return &setting->value;
}

void SettingsLine::CheckAllRead() const {
    for (auto& setting : settings_)
        if (!setting.taken) Fail("unknown setting " + setting.key);
}

void SettingsLine::Fail(const std::string& why) const { throw std::runtime_error(where_ + ": " + name + ": " + why); }

std::vector<SettingsLine> ParseSettings(const std::string& text, const std::string& file) {
    std::vector<SettingsLine> entries;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        SettingsLine entry(line, file + ":" + std::to_string(++number));
        // Blank lines and comments end here, but their numbers have been counted, so errors name
        // the right line.
        if (entry.name.empty()) continue;
        // The line is split again by Continue, because its first word is a setting here and not a
        // name. Only a space at the beginning continues an entry, not a tab.
        if (line.starts_with(' ') && !entries.empty())
            entries.back().Continue(line);
        else
            entries.push_back(std::move(entry));
    }
    return entries;
}

std::vector<SettingsLine> ReadSettings(const std::string& file) {
    auto text = Assets::Read(file);
    if (!text) throw std::runtime_error("no file " + file);
    return ParseSettings(*text, file);
}

std::vector<SettingsLine> ReadAllSettings(const std::string& folder) {
    std::vector<SettingsLine> entries;
    for (auto& name : Assets::Names(folder))
        for (auto& file : Assets::FindAll(folder, name))
            std::ranges::move(ReadSettings(file), std::back_inserter(entries));
    return entries;
}
