// Texts in all languages, in one file per subject. A key is followed by its texts, with " | " between the languages:
//   # A comment.
//   Mail_Title     Mail | 邮箱
//   Time_DaysAgo   {$0}d ago | {$0}天前
//   DS_BannedAccount, TS_BannedAccount          several keys can share the same texts
//       This account has been suspended.        an indented line continues the one above
//       | 该账号已被停用。                      and \n in a text begins a new line
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

// The languages, in the order that a line lists their texts.
inline constexpr std::array TextLanguages{"en", "zh_s"};

using TextsByKey = std::map<std::string, std::string>;
using TextTable = std::map<std::string, TextsByKey>; // keyed by language

// Splits a text such as "Mail | 邮箱" into its languages. Throws if one is missing, if they have different parameters, or
// if there is English punctuation in Chinese, as in "你好, 你".
std::vector<std::string> ReadTranslations(std::string text);

// Reads all files in a folder and its subfolders. Throws, naming file and line, if a key exists twice, if a parameter
// is written {0} instead of {$0}, or if ReadTranslations throws.
TextTable ReadTextTable(const std::string& folder);
