#include "foundation/files/ini_file.h"
#include "engine/object/parse.h"
#include "foundation/collections.h"
#include "foundation/files/file_util.h"
#include "foundation/text/format.h"
#include <algorithm>
#include <filesystem>
#include <stdexcept>

// A comment longer than this belongs only to the next key. If every key had a copy, a small file could fill the memory.
constexpr size_t longestRepeatedComment = 200;

static std::string OneLine(std::string text) { // replaces line breaks, because they would start another entry
    std::ranges::replace(text, '\n', ' ');
    std::ranges::replace(text, '\r', ' ');
    return text;
}

static std::string_view TakeLine(std::string_view& text) {
    auto line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return Trimmed(line);
}

void IniValue::Set(IniText newValue, IniText newComment) {
    if (newValue) value = std::move(newValue);
    if (newComment) comment = std::move(newComment);
}

void IniSection::Set(const std::string& key, IniText value, IniText comment) {
    GetOrAdd(datas, key, [](auto&) { return New<IniValue>(); })->Set(std::move(value), std::move(comment));
}

void IniFile::InitFormFile(std::string file, const std::string& encoding) {
    if (!FileUtil::FileExist(file)) FileUtil::CreateFile(file, "");
    if (std::filesystem::file_size(file) > INT32_MAX) throw std::overflow_error(file + " is too large");
    auto bytes = FileUtil::GetFileBuffer(file);
    if (!bytes) throw std::runtime_error("can't read " + file);
    filePath = std::move(file); // set only now, so that SaveToFile never overwrites a file that couldn't be read
    InitFormBuffer(*bytes, encoding);
}

void IniFile::InitFormBuffer(std::string_view buffer, const std::string& encoding) {
    InitFormString(TextEncoding::ToString(buffer, encoding));
}

void IniFile::InitFormString(std::string_view text) {
    ClearData();
    std::string name, comment;
    IniSection* section = nullptr; // created with its first key
    int firstBadLine = 0;
    for (int number = 1; !text.empty(); ++number) {
        auto line = TakeLine(text);
        if (line.empty()) continue;
        if (line.starts_with("//") || line[0] == '#' || line[0] == ';')
            comment = line;
        else if (line[0] == '[' && line.back() == ']') {
            name = line.substr(1, line.size() - 2);
            section = nullptr;
        } else if (size_t equals = line.find('='); equals != line.npos) {
            if (!section) section = &GetOrAddSection(name);
            std::string key(Trimmed(line.substr(0, equals))), value(Trimmed(line.substr(equals + 1)));
            section->Set(key, value, comment);
            if (comment.size() > longestRepeatedComment) comment.clear();
        } else if (!firstBadLine)
            firstBadLine = number;
    }
    if (firstBadLine)
        throw std::invalid_argument(Format("initialize is error : {0} 行填写错误, {1}", firstBadLine, HintString));
}

std::string IniFile::GetString() const {
    std::string text;
    for (auto& [name, section] : sections) { // the "" section comes first
        if (!name.empty()) text += "[" + OneLine(name) + "]\n";
        for (auto [key, entry] : section.datas) {
            if (entry->comment && !entry->comment->empty()) text += OneLine(*entry->comment) + "\n";
            text += OneLine(key) + "=" + OneLine(entry->value.value_or("")) + "\n";
        }
    }
    return text;
}

void IniFile::SaveToFile() const { FileUtil::CreateFile(filePath, GetString(), FileUtil::DefaultEncoding); }

const IniSection* IniFile::GetSection(const std::string& section) const {
    auto found = sections.find(section);
    return found == sections.end() ? nullptr : &found->second;
}

IniSection& IniFile::GetOrAddSection(const std::string& name) {
    return sections.try_emplace(name, IniSection{name}).first->second;
}

Ref<IniValue> IniFile::GetValue(const std::string& section, const std::string& key) const {
    auto* found = GetSection(section);
    return found ? found->Get(key) : nullptr;
}

IniText IniFile::Get(const std::string& section, const std::string& key) const {
    auto entry = GetValue(section, key);
    return entry ? entry->value : std::nullopt;
}

void IniFile::Set(const std::string& section, const std::string& key, IniText value, IniText comment) {
    GetOrAddSection(section).Set(key, std::move(value), std::move(comment));
}

void IniFile::Remove(const std::string& section, const std::string& key) {
    if (auto found = sections.find(section); found != sections.end()) found->second.Remove(key);
}
