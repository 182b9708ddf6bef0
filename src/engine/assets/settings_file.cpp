#include "engine/assets/settings_file.h"
#include "engine/assets/assets.h"
#include <sstream>
#include <stdexcept>

const std::string* SettingsLine::Take(std::string_view key) {
    for (auto& s : settings_)
        if (s.key == key) {
            s.taken = true;
            return &s.value;
        }
    return nullptr;
}

void SettingsLine::Finish() const {
    for (auto& s : settings_)
        if (!s.taken) throw std::runtime_error(name + ": unknown setting " + s.key);
}

static std::vector<std::string> Words(std::string_view line) { // "..." may stand anywhere in a word, and holds blanks
    std::vector<std::string> words;
    bool quoted = false, inside = false;
    for (char c : line) {
        if (!quoted && c == '#') break;
        bool blank = !quoted && (c == ' ' || c == '\r' || c == '\t');
        if (!blank && !inside) words.emplace_back();
        inside = !blank;
        if (c == '"')
            quoted = !quoted;
        else if (inside)
            words.back() += c;
    }
    return words;
}

std::vector<SettingsLine> ReadSettings(const std::string& file) {
    auto text = Assets::Read(file);
    if (!text) throw std::runtime_error("no file " + file);
    std::vector<SettingsLine> lines;
    std::istringstream in(*text);
    for (std::string line; std::getline(in, line);) {
        auto words = Words(line);
        if (words.empty()) continue;
        auto& l = lines.emplace_back();
        l.name = words[0];
        for (size_t i = 1; i < words.size(); ++i) {
            size_t equals = words[i].find('=');
            l.settings_.push_back(
                {words[i].substr(0, equals), equals == std::string::npos ? "1" : words[i].substr(equals + 1), false});
        }
    }
    return lines;
}
