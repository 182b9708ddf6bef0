#pragma once
#include "engine/object/date_time.h"
#include "foundation/text/text_encoding.h"
#include <optional>
#include <vector>

// The texts of the game, in UTF-8.
namespace StringUtil {
using Parameter = std::optional<std::string>; // nullopt: keeps its value from the previous call

// These return the text in the player's language, or its ID if there is none. Parameters replace {$0} to {$3}.
std::string GetUIString(std::string id);
std::string GetUIString(std::string id, Parameter p0, Parameter p1 = {}, Parameter p2 = {}, Parameter p3 = {});
std::string GetAppUIString(std::string id); // uses the application's own texts, which load before the game's data
std::string GetAppUIString(std::string id, Parameter p0, Parameter p1 = {}, Parameter p2 = {}, Parameter p3 = {});
std::string GetLevel(int level);
std::string GetWeight(float kilograms);

inline constexpr char32_t HANGUL_UNICODE_START = 0xAC00, HANGUL_UNICODE_END = 0xD7AF;
// Returns true if the text ends in a consonant when it is read in Korean. This decides the form of a particle after it.
bool HasFinalConsonant(std::string_view text);
std::string GetPureLetterString(std::string_view text); // returns only the letters and digits of the text
int GetUtf16Length(std::string_view text);              // the length as the servers count it
int GetFixedWidth(std::string_view text);               // in columns: a Chinese character takes two

std::string GetColonTimeSpanString(TimeSpan t);                                                 // 26:05:09
std::string GetShortTimeSpanString(TimeSpan t, bool skipZero = false, bool veryShort = false);  // 2h 5m; veryShort: 2h
std::string GetShortTimeSpanHourString(TimeSpan t);                                             // 3d 4h
std::string GetFullTimeSpanString(TimeSpan t);                                                  // 3d 4h 5m 6s
std::string GetFullTimeSpanStringExceptSec(TimeSpan t);                                         // 3d 4h 5m
std::string GetPastTimeSpanString(DateTime now, DateTime past, TimeSpan minTime = {INT64_MIN}); // 5m ago
bool IsShowRemainTime(DateTime t);                             // true: `t` is less than 150 days away
std::string GetStringRemainTime(DateTime t, bool isOverCheck); // isOverCheck: "" unless IsShowRemainTime(t)
std::string GetDaysInMonth();                                  // how much time is left in the current month

std::string GetStringFromList(const std::vector<std::string>& list); // a,b,c
// Splits the line at its delimiters. Those between two qualifiers don't split it, and are just removed. With the
// delimiters ", " and the qualifier ", the line a, "b c", d becomes a, bc and d.
std::vector<std::string> ParseText(std::string_view line, std::string_view delimiters, char qualifier);
std::string GetLowerCaseString(std::string_view name);     // UIStateIdle becomes ui_state_idle
std::string GetShortHash(std::string_view text, size_t n); // the first and the last n characters
std::string Base64Encoding(std::string_view text, const std::string& encoding = TextEncoding::Utf8);
std::string ToJsonString(std::string_view text); // returns the text with JSON's escapes, without quotes around it
std::string GetRandomHexNumber(int digits);
std::string MD5HashCrypt(std::string_view base64); // the MD5 hash of the decoded bytes, also in Base64
}
