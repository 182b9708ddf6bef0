/*
 * Parses the text of a .rows file into WrittenRow values, still as plain strings. ReadRowFile
 * passes the lines in order to one RowReader, which remembers the latest [Table] line, so what a
 * row or an indented text means depends on the lines above it. Faults are thrown without a
 * position; ReadRowFile adds the file name and line number, and the first fault ends the reading.
 */
#include "tools/rows/row_file.h"
#include "engine/assets/text_table.h"
#include "engine/object/parse.h"

namespace {
using Fields = std::map<std::string, std::string>;

// Splits a line at spaces, except within quotes, which are removed. A word that begins with # ends the line.
std::vector<std::string> WordsOf(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, withinWord = false;
    for (char c : line) {
        if (c == ' ' && !quoted) {
            withinWord = false;
            continue;
        }
        if (c == '#' && !withinWord) break;
        // A quote also starts a word, so "" gives an empty word and a # after an opening quote is
        // kept. For example, 20101 "Big Wheat" 2 # old gives the words 20101, Big Wheat and 2.
        if (!withinWord) words.emplace_back();
        withinWord = true;
        if (c == '"')
            quoted = !quoted;
        else
            words.back() += c;
    }
    if (quoted) throw std::runtime_error("a quote is not closed");
    return words;
}

// What follows the first word of a line.
struct Values {
    std::vector<std::string> bare;
    Fields named;

    // Starts at index 1, so a first word such as Type=Barn stays whole as the key. Only the first
    // = separates: X=a=b gives X the value a=b.
    explicit Values(const std::vector<std::string>& words) {
        for (size_t i = 1; i < words.size(); ++i) {
            size_t equals = words[i].find('=');
            if (equals == std::string::npos)
                bare.push_back(words[i]);
            else if (!named.emplace(words[i].substr(0, equals), words[i].substr(equals + 1)).second)
                throw std::runtime_error(words[i].substr(0, equals) + " is given twice");
        }
    }
};

class RowReader {
public:
    std::vector<WrittenRow> rows;

    void Read(const std::string& line, const std::string& place) {
        std::string content(Trimmed(line));
        if (content.empty() || content[0] == '#') return;
        // Tests the untrimmed line, because content has lost the indent that marks a text.
        if (line[0] == ' ')
            ReadText(content);
        else if (line[0] == '[')
            OpenTable(WordsOf(content));
        else
            ReadRow(WordsOf(content), place);
    }

private:
    void OpenTable(const std::vector<std::string>& words) {
        if (!words[0].ends_with(']')) throw std::runtime_error("a table must begin with [Name]");
        Values values(words);
        isAddition_ = words[0].starts_with("[+");
        table_ = words[0].substr(isAddition_ ? 2 : 1);
        table_.pop_back();
        columns_ = values.bare;
        common_ = values.named;
        // Without this reset, a text directly below the new heading would go to the last row of
        // the previous table.
        commonTexts_.clear();
        hasRow_ = false;
    }

    void ReadRow(const std::vector<std::string>& words, const std::string& place) {
        if (table_.empty()) throw std::runtime_error("a row must be below a [Table]");
        Values values(words);
        if (values.bare.size() != columns_.size())
            throw std::runtime_error(
                std::to_string(values.bare.size()) + " values for " + std::to_string(columns_.size()) + " columns");
        Fields fields = values.named;
        for (size_t i = 0; i < columns_.size(); ++i)
            if (values.bare[i] != "-" && !fields.emplace(columns_[i], values.bare[i]).second)
                throw std::runtime_error(columns_[i] + " is given twice");
        // insert keeps existing entries, so the row's own value wins: below Type=Silo, a row with
        // Type=Barn keeps Barn. Done before the loop above, it would make a column named Type look
        // like a duplicate.
        fields.insert(common_.begin(), common_.end());
        rows.push_back({.place = place,
            .table = table_,
            .key = words[0],
            .isAddition = isAddition_,
            .fields = fields,
            .texts = commonTexts_});
        hasRow_ = true;
    }

    void ReadText(const std::string& content) {
        if (table_.empty() || isAddition_) throw std::runtime_error("a text must be below its row");
        std::string field = content.substr(0, content.find(' '));
        auto texts = ReadTranslations(content.substr(field.size()));
        // ReadRow copies the common texts into each row, so a row can't give another text for a
        // field that the table has already given.
        auto& known = hasRow_ ? rows.back().texts : commonTexts_;
        if (!known.emplace(field, texts).second) throw std::runtime_error(field + " is given twice");
    }

    std::string table_;
    bool isAddition_ = false;
    std::vector<std::string> columns_;
    Fields common_;
    std::map<std::string, WrittenRow::Translations> commonTexts_;
    bool hasRow_ = false; // whether the current table has a row yet
};
}

// Returns one part more than there are separators, so the result is never empty: an empty text
// gives one empty part.
std::vector<std::string> SplitAt(char separator, const std::string& text) {
    std::vector<std::string> parts(1);
    for (char c : text)
        if (c == separator)
            parts.emplace_back();
        else
            parts.back() += c;
    return parts;
}

std::vector<WrittenRow> ReadRowFile(const std::string& content, const std::string& fileName) {
    RowReader reader;
    int number = 0;
    for (auto& line : SplitAt('\n', content)) {
        std::string place = fileName + ":" + std::to_string(++number);
        try {
            reader.Read(line, place);
        } catch (const std::runtime_error& fault) {
            throw RowError(place, fault.what());
        }
    }
    return reader.rows;
}
