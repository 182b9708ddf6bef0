// Texts in all languages, a file for each subject. A key is followed by its texts, with " | " between the languages:
//   # A comment.
//   Mail_Title     Mail | 邮箱
//   Time_DaysAgo   {$0}d ago | {$0}天前
//   DS_BannedAccount, TS_BannedAccount          several keys may share their texts
//       This account has been suspended.        an indented line continues the one above
//       | 该账号已被停用。                      and \n in a text begins a new line
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

inline constexpr std::array<const char*, 2> TextLanguages{"en", "zh_s"}; // in the order of a line's texts

using TextsByKey = std::map<std::string, std::string>;
using TextTable = std::map<std::string, TextsByKey>; // by language

// What follows a key: "Mail | 邮箱". Throws when a language is missing or has other parameters than another, and when
// English marks stand in Chinese: "你好, 你".
std::vector<std::string> ReadTranslations(std::string text);

// Reads all files below a folder. Throws, with file and line, when a key stands twice, lacks a language, or has other
// parameters ({$0}) in one language than in another.
TextTable ReadTextTable(const std::string& folder);
