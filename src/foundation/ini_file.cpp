/*
 * Reads settings from text into a map of sections and writes them back as text. Loading clears the
 * old data and passes each key to Set, together with the comment that applies at that point;
 * GetString goes through the same map. Only InitFormFile sets the path, so SaveToFile does nothing
 * for settings that came from a string alone.
 */
#include "foundation/ini_file.h"
#include "engine/app/log.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/object/parse.h"
#include <algorithm>
#include <filesystem>
#include <stdexcept>

static std::string OneLine(std::string text) { // a line break would begin another entry
    std::ranges::replace_if(
        text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    return text;
}

void IniFile::InitFormFile(std::string file) {
    filePath = std::move(file);
    // An empty file is made first, so that a failed read below is a real error and not just a
    // first start.
    if (!std::filesystem::exists(filePath)) WriteFile(filePath, "");
    auto text = ReadFile(filePath);
    if (!text) throw std::runtime_error("can't read " + filePath);
    InitFormString(*text);
}

void IniFile::InitFormString(std::string_view text) {
    ClearData();
    std::string section, comment, error;
    // Counts blank lines too, so that the number in the error is the line's number in the file.
    for (int number = 1; !text.empty(); ++number) {
        size_t end = std::min(text.find('\n'), text.size());
        auto line = Trimmed(text.substr(0, end));
        // Skips the line break as well. The last line may have none, so the count is limited to
        // what is left.
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty()) continue;
        // The first equals sign divides the line: "a=b=c" gives the key "a" and the value "b=c".
        size_t equals = line.find('=');
        if (line.starts_with("//") || line[0] == '#' || line[0] == ';')
            comment = line;
        else if (line[0] == '[' && line.back() == ']' && line.size() > 1)
            section = line.substr(1, line.size() - 2);
        else if (equals != line.npos)
            Set(section, std::string(Trimmed(line.substr(0, equals))), std::string(Trimmed(line.substr(equals + 1))),
                comment);
        else if (error.empty())
            error = "initialize is error : " + std::to_string(number) +
                    " 行填写错误, 注释使用 # ; //  数据格式为 key=value, 不支持回车";
    }
    // Thrown only after the loop, so that the good lines after a bad one are still stored.
    if (!error.empty()) throw std::invalid_argument(error);
}

std::string IniFile::GetString() const {
    std::string text;
    for (auto& [name, section] : sections) { // the one without a name comes first
        if (!name.empty()) text += "[" + OneLine(name) + "]\n";
        for (auto [key, value] : section.values) {
            auto comment = At(section.comments, key);
            if (!comment.empty()) text += OneLine(comment) + "\n";
            text += OneLine(key) + "=" + OneLine(value) + "\n";
        }
    }
    return text;
}

void IniFile::SaveToFile() const {
    if (filePath.empty()) return;
    try {
        WriteFile(filePath, GetString());
    } catch (const std::exception& e) {
        Log::Error(e.what());
    }
}

std::optional<std::string> IniFile::Get(const std::string& section, const std::string& key) const {
    auto found = sections.find(section);
    if (found == sections.end() || !found->second.values.contains(key)) return std::nullopt;
    return found->second.values[key];
}

void IniFile::Set(const std::string& section, std::string key, std::string value, std::optional<std::string> comment) {
    auto& into = sections[section];
    // Without a comment argument, the key keeps the comment it has. The key is copied here because
    // the next line moves it away.
    if (comment) into.comments.insert_or_assign(key, *comment);
    into.values.insert_or_assign(std::move(key), std::move(value));
}

void IniFile::Remove(const std::string& section, const std::string& key) {
    auto found = sections.find(section);
    if (found == sections.end()) return;
    found->second.values.erase(key);
    found->second.comments.erase(key);
}
