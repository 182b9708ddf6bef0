// Settings as text: [section] lines, key=value lines, and comments that begin with # ; or //
// Keys before the first section line are in the "" section. A comment belongs to all keys up to the next comment, but a
// very long one only to the first of them.
#pragma once
#include "foundation/text/text_encoding.h"
#include "protocol/list.h"
#include <map>
#include <optional>

using IniText = std::optional<std::string>; // nullopt in Set: keeps the old text

struct IniValue final : Obj {
    IniText value, comment; // `comment` includes its marker, such as #
    void Set(IniText newValue, IniText newComment);
};

struct IniSection {
    std::string section;                                                            // the name of the section
    Map<std::string, Ref<IniValue>> datas = New<Map<std::string, Ref<IniValue>>>(); // in insertion order

    Ref<IniValue> Get(const std::string& key) const { return At(datas, key); }
    void Set(const std::string& key, IniText value, IniText comment = {});
    void Remove(const std::string& key) { datas.erase(key); }
};

class IniFile {
public:
    static constexpr char HintString[] = "注释使用 # ; //  数据格式为 key=value, 不支持回车";

    // Reads all valid lines. If there are invalid lines, then throws an error that names the first of them.
    void InitFormString(std::string_view text);
    void InitFormBuffer(std::string_view buffer, const std::string& encoding = TextEncoding::Utf8);
    // Creates the file if it is missing. SaveToFile writes to the same file.
    void InitFormFile(std::string file, const std::string& encoding = TextEncoding::Utf8);
    std::string GetString() const;
    void SaveToFile() const; // if this fails, logs an error and leaves the old file unchanged

    const std::map<std::string, IniSection>& GetData() const { return sections; }
    const IniSection* GetSection(const std::string& section = "") const; // null: not found
    Ref<IniValue> GetValue(const std::string& section, const std::string& key) const;
    Ref<IniValue> GetValue(const std::string& key) const { return GetValue("", key); }
    IniText Get(const std::string& section, const std::string& key) const;
    IniText Get(const std::string& key) const { return Get("", key); }
    std::string GetDefault(const std::string& section, const std::string& key, std::string def) const {
        return Get(section, key).value_or(std::move(def));
    }
    std::string GetDefault(const std::string& key, std::string def) const {
        return GetDefault("", key, std::move(def));
    }
    bool Has(const std::string& section, const std::string& key) const { return Get(section, key).has_value(); }
    bool Has(const std::string& key) const { return Has("", key); }

    void Set(const std::string& section, const std::string& key, IniText value, IniText comment = {});
    void Set(const std::string& key, IniText value) { Set("", key, std::move(value)); }
    void Remove(const std::string& section, const std::string& key);
    void Remove(const std::string& key) { Remove("", key); }
    void ClearSection(const std::string& section = "") { sections.erase(section); }
    void ClearData() { sections.clear(); }

private:
    IniSection& GetOrAddSection(const std::string& name);

    std::map<std::string, IniSection> sections;
    std::string filePath;
};
