/*
 * Builds a table of texts for each language from a folder of text files. Each file is first cut
 * into entries, with continued lines joined. From an entry, the keys are taken off the stream
 * first, and what remains is split into translations and checked. Helpers throw plain messages, to
 * which the entry adds its file and line.
 */
#include "engine/assets/text_table.h"
#include "engine/assets/files.h"
#include <algorithm>
#include <set>
#include <sstream>
#include <stdexcept>

namespace {
struct TextEntry {
    std::string place; // "mail.txt:12"
    std::string line;  // with the lines that continue it

    [[noreturn]] void Fail(const std::string& why) const { throw std::runtime_error(place + ": " + why); }
};
}

static std::string WithoutBlanksAround(const std::string& text) {
    size_t first = text.find_first_not_of(" \r");
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \r") - first + 1);
}

static std::vector<TextEntry> TextEntriesOf(const std::string& file) {
    std::vector<TextEntry> entries;
    std::istringstream lines(ReadFile(file).value());
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::string content = WithoutBlanksAround(line);
        // Only a # in the first column starts a comment. After an indent, it is part of the text.
        if (content.empty() || line[0] == '#') continue;
        // The joining space also matters for the separator: an indented line that begins with "| "
        // thus yields the " | " that SplitTranslations looks for.
        if (line[0] == ' ' && !entries.empty())
            entries.back().line += " " + content;
        else
            entries.push_back({file + ":" + std::to_string(number), content});
    }
    return entries;
}

static std::vector<std::string> TakeTextKeys(std::istream& line) {
    std::vector<std::string> keys;
    for (std::string key; line >> key;) {
        // A comma at the end of a word announces another key. In "A, B Some text", A and B are
        // keys, and the stream is left before " Some text".
        bool moreFollow = key.ends_with(',');
        keys.push_back(key.substr(0, key.size() - moreFollow));
        if (!moreFollow) break;
    }
    return keys;
}

static std::vector<std::string> SplitTranslations(std::string rest) {
    for (size_t at; (at = rest.find("\\n")) != rest.npos;) rest.replace(at, 2, "\n");
    std::vector<std::string> texts;
    // Leaves the separator's last space in place, so that it can begin the next separator. "a | |
    // b" thus gives "a", "" and "b", and ReadTranslations can reject the empty text.
    for (size_t bar; (bar = rest.find(" | ")) != rest.npos; rest.erase(0, bar + 2))
        texts.push_back(WithoutBlanksAround(rest.substr(0, bar)));
    texts.push_back(WithoutBlanksAround(rest));
    return texts;
}

static std::set<char> TextParameters(const std::string& text) { // the digits of $0, $1 ...
    // A set ignores order and repetition, since a translation may place its parameters
    // differently. Only one digit counts: $12 is parameter 1.
    std::set<char> digits;
    for (size_t i = 1; i < text.size(); ++i)
        if (text[i - 1] == '$' && std::isdigit(uint8_t(text[i]))) digits.insert(text[i]);
    return digits;
}

// Returns whether English punctuation is next to a Chinese character, or an ellipsis doesn't have six dots.
static bool HasWrongPunctuation(const std::string& chinese) {
    // In UTF-8, all bytes of a character outside ASCII are at least 0x80. For i = 0, i - 1 wraps
    // around to a huge number, which the size check turns into false.
    auto isChinese = [&](size_t i) { return i < chinese.size() && uint8_t(chinese[i]) >= 0x80; };
    for (size_t i = 0; (i = chinese.find_first_of(",.!?:;()\"", i)) != chinese.npos; ++i)
        if (isChinese(i - 1) || isChinese(i + 1)) return true;
    constexpr std::string_view ellipsis = "……", half = ellipsis.substr(0, ellipsis.size() / 2);
    // `half` is one character of three dots. Whole pairs are skipped, so one such character fails,
    // and so do three in a row.
    for (size_t i = 0; (i = chinese.find(half, i)) != chinese.npos; i += ellipsis.size())
        if (!std::string_view(chinese).substr(i).starts_with(ellipsis)) return true;
    return false;
}

std::vector<std::string> ReadTranslations(std::string text) {
    auto texts = SplitTranslations(std::move(text));
    // This check must come first, because the code below uses texts[0] and texts[1].
    if (texts.size() != TextLanguages.size() || std::ranges::any_of(texts, &std::string::empty))
        throw std::runtime_error("a key needs one text for each language, with \" | \" between them");
    for (auto& translation : texts)
        if (TextParameters(translation) != TextParameters(texts[0]))
            throw std::runtime_error("the translations have different parameters");
    if (HasWrongPunctuation(texts[1]))
        throw std::runtime_error("Chinese text needs Chinese punctuation marks: ，。！？：；（）“”……");
    return texts;
}

static std::vector<std::string> TakeTranslations(const TextEntry& entry, std::istream& line) try {
    std::string rest;
    std::getline(line, rest);
    // If the brace is the last character, brace + 1 reads the string's terminating zero, which
    // isn't a digit.
    for (size_t brace = 0; (brace = rest.find('{', brace)) != rest.npos; ++brace)
        if (std::isdigit(uint8_t(rest[brace + 1]))) throw std::runtime_error("write parameters as {$0}");
    return ReadTranslations(rest);
} catch (const std::runtime_error& fault) {
    entry.Fail(fault.what());
}

TextTable ReadTextTable(const std::string& folder) {
    TextTable table;
    // Every language gets its table, even if the folder has no texts.
    for (auto* language : TextLanguages) table[language] = {};
    std::map<std::string, std::string> placeOfKey;
    for (auto& file : FilesBelow(folder))
        for (auto& entry : TextEntriesOf(folder + "/" + file)) {
            std::istringstream line(entry.line);
            auto keys = TakeTextKeys(line);
            auto texts = TakeTranslations(entry, line);
            for (auto& key : keys) {
                // emplace keeps the existing place if the key is known, so the error can name
                // both. The map covers all files, and also catches a key listed twice in one
                // entry.
                auto [first, isNew] = placeOfKey.emplace(key, entry.place);
                if (!isNew) entry.Fail(key + " is already defined at " + first->second);
                for (size_t i = 0; i < texts.size(); ++i) table[TextLanguages[i]][key] = texts[i];
            }
        }
    return table;
}
