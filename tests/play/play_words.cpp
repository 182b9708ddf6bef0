/*
 * Looks up the player's-language version of an English text, so that a test can name what it
 * expects on screen in English. The text files are read once, at the first call made in another
 * language.
 */
#include "core/locale/locale.h"
#include "engine/assets/files.h"
#include "play/spot.h"
#include <map>
#include <sstream>

// Returns the Chinese for each English text, from all lines like   Mail_Title  Mail | 邮箱
static std::map<std::string, std::string> ReadDictionary() {
    std::map<std::string, std::string> dictionary;
    for (std::string folder : {"assets/texts/", "services/data/"})
        for (auto& file : FilesBelow(folder)) {
            // A file that yields no content counts as empty.
            std::istringstream lines(ReadFile(folder + file).value_or(""));
            for (std::string key, line; lines >> key && std::getline(lines >> std::ws, line);)
                if (size_t between = line.find(" | "); between != line.npos)
                    dictionary.emplace(line.substr(0, between), line.substr(between + 3));
        }
    // If an English text occurs under several keys, the first translation read stays, because
    // emplace doesn't replace an entry.
    return dictionary;
}

std::string TextInPlayersLanguage(const std::string& english) {
    if (Locale::Current()->GetLanguage() == Language::en) return english;
    static const auto dictionary = ReadDictionary();
    auto found = dictionary.find(english);
    return found == dictionary.end() ? english : found->second;
}
