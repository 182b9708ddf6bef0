/*
 * Keeps the preferences in a map, which is filled from a text file when the store is created and
 * serves gets and sets from memory. Setters only change the map and mark the store as changed;
 * saving then writes the whole map back. Lines that can't be parsed are logged and left out, so
 * the file is copied first. If reading stops early, saving is refused, because an incomplete map
 * would replace the complete file.
 */
#include "engine/app/preferences.h"
#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/assets/new_file.h"
#include "engine/object/per_game.h"
#include <charconv>
#include <filesystem>
#include <fstream>
#include <map>
#include <stdexcept>
#include <variant>

// Each line of the preferences file is an entry: its type, key and value, separated by tabs:     int	Setting_Music	1
namespace {
using Entry = std::variant<int, float, std::string>;
// Must keep the order of Entry's alternatives, because Save picks the word by the entry's index: a
// float has index 1.
constexpr std::string_view kinds[] = {"int", "float", "text"};

// A raw tab or line break would end the field or the entry. Backslashes are escaped too, so that
// Plain can tell them from these.
std::string Escaped(std::string_view s) {
    std::string out;
    for (char c : s)
        if (c == '\\' || c == '\t' || c == '\n')
            (out += '\\') += c == '\t' ? 't' : c == '\n' ? 'n' : c;
        else
            out += c;
    return out;
}

// Reverses Escaped. A backslash at the very end is kept, as it has nothing to escape.
std::string Plain(std::string_view s) {
    std::string out;
    for (size_t i = 0; i < s.size(); ++i)
        if (s[i] == '\\' && i + 1 < s.size())
            out += s[++i] == 't' ? '\t' : s[i] == 'n' ? '\n' : s[i];
        else
            out += s[i];
    return out;
}

// The whole text must be a number: "12x" stops before the end, and a number out of range sets the
// error, so both throw.
template<class T> Entry Number(std::string_view s) {
    T v{};
    auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), v);
    if (error != std::errc() || end != s.data() + s.size()) throw std::runtime_error("invalid number");
    return v;
}

// For a float, to_chars writes the shortest digits that read back as the same value, whatever the
// locale: 0.1f becomes 0.1.
std::string ToText(const Entry& e) {
    if (auto* text = std::get_if<std::string>(&e)) return Escaped(*text);
    char digits[32];
    auto end = e.index() ? std::to_chars(digits, std::end(digits), std::get<float>(e)).ptr
                         : std::to_chars(digits, std::end(digits), std::get<int>(e)).ptr;
    return {digits, end};
}

struct Store final : Obj {
    std::string file = Application::DataFolder() + "/preferences.txt";
    std::map<std::string, Entry> entries;
    bool changed = false, readable = true;

    Store() {
        std::error_code none;
        // A missing file isn't an error: `readable` stays true, so the first save can create it.
        if (!std::filesystem::exists(file, none)) return;
        std::ifstream in(file, std::ios::binary);
        bool broken = false;
        std::string line;
        for (int number = 1; std::getline(in, line); ++number)
            if (!Read(line)) {
                broken = true;
                Log::Error(file + ":" + std::to_string(number) + ": ignored, because it isn't a preference");
            }
        // A file that couldn't be opened never reaches its end, so it counts as unreadable too.
        readable = in.eof() && !in.bad();
        if (!readable)
            Log::Error("cannot read " + file + ". No preferences will be saved, so that it isn't overwritten.");
        if (broken) KeepBroken();
    }

    bool Read(std::string_view line) {
        size_t key = line.find('\t'), value = line.find('\t', key + 1);
        if (value == line.npos) return false;
        auto kind = line.substr(0, key), text = line.substr(value + 1);
        try {
            Entry e = kind == kinds[0]   ? Number<int>(text)
                      : kind == kinds[1] ? Number<float>(text)
                      : kind == kinds[2] ? Entry(Plain(text))
                                         : throw std::runtime_error("unknown type");
            entries[Plain(line.substr(key + 1, value - key - 1))] = std::move(e);
            return true;
        } catch (const std::runtime_error&) {
            return false;
        }
    }

    void KeepBroken() const { // copies the file, because the next save would delete the unreadable lines
        std::error_code error;
        auto copy = file;
        copy += ".broken";
        std::filesystem::copy_file(file, copy, std::filesystem::copy_options::overwrite_existing, error);
    }

    void Save() {
        if (!changed) return;
        if (!readable) throw std::runtime_error("cannot save " + file + ", which could not be read");
        std::string text;
        for (auto& [key, e] : entries) ((text += kinds[e.index()]) += '\t') += Escaped(key) + '\t' + ToText(e) + '\n';
        WriteFile(file, text);
        // If WriteFile throws, `changed` stays true, and the next Save tries again.
        changed = false;
    }
};

PerGame<Store> store;

// Doesn't convert between types: an int that is requested as a float gives `otherwise`.
template<class T> T Get(const std::string& key, T otherwise) {
    auto it = store->entries.find(key);
    auto* v = it == store->entries.end() ? nullptr : std::get_if<T>(&it->second);
    return v ? *v : std::move(otherwise);
}

void Set(const std::string& key, Entry v) {
    store->entries[key] = std::move(v);
    store->changed = true;
}
}

bool Preferences::Has(const std::string& key) { return store->entries.contains(key); }

int Preferences::GetInt(const std::string& key, int otherwise) { return Get(key, otherwise); }

float Preferences::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }

std::string Preferences::GetText(const std::string& key, std::string otherwise) {
    return Get(key, std::move(otherwise));
}

void Preferences::SetInt(const std::string& key, int v) { Set(key, v); }

void Preferences::SetFloat(const std::string& key, float v) { Set(key, v); }

void Preferences::SetText(const std::string& key, std::string v) { Set(key, std::move(v)); }

void Preferences::Delete(const std::string& key) { store->changed |= store->entries.erase(key) > 0; }

void Preferences::DeleteAll() {
    store->entries.clear();
    store->changed = true;
}

bool Preferences::Save() {
    try {
        if (store) store->Save();
        return true;
    } catch (const std::exception& e) {
        Log::Error(e.what());
        return false;
    }
}
