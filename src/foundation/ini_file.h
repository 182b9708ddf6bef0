#pragma once
#include "protocol/list.h"
#include <map>
#include <optional>

// Settings as text: [section] lines, key=value lines, and comments that begin with # ; or //
// The section without a name needs no line. A comment belongs to the keys that follow, up to the next one.
class IniFile {
public:
    void InitFormFile(std::string file); // made when it is missing; SaveToFile writes there
    // Lines that can't be read are left out, and the first of them is named in what is thrown. All others are there.
    void InitFormString(std::string_view text);
    std::string GetString() const;
    void SaveToFile() const; // whole, or the old one stays, with an error in the log

    std::optional<std::string> Get(const std::string& section, const std::string& key) const;
    std::optional<std::string> Get(const std::string& key) const { return Get("", key); }
    std::string GetDefault(const std::string& section, const std::string& key, std::string def) const {
        return Get(section, key).value_or(std::move(def));
    }
    std::string GetDefault(const std::string& key, std::string def) const {
        return GetDefault("", key, std::move(def));
    }
    bool Has(const std::string& section, const std::string& key) const { return Get(section, key).has_value(); }
    bool Has(const std::string& key) const { return Has("", key); }

    void Set(const std::string& section, std::string key, std::string value, std::optional<std::string> comment = {});
    void Set(std::string key, std::string value) { Set("", std::move(key), std::move(value)); }
    void Remove(const std::string& section, const std::string& key);
    void Remove(const std::string& key) { Remove("", key); }
    void ClearSection(const std::string& section = "") { sections.erase(section); }
    void ClearData() { sections.clear(); }

private:
    struct Section { // in the order in which keys came
        Map<std::string, std::string> values = New<Map<std::string, std::string>>();
        Map<std::string, std::string> comments = New<Map<std::string, std::string>>();
    };
    std::map<std::string, Section> sections;
    std::string filePath;
};
