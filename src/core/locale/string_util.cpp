/*
 * Makes texts for the screen and converts strings. Localised texts come from the game's tables or
 * the application's own, and Expanded inserts parameters through the shared blackboard. Time spans
 * are split into Amounts, which Written joins with localised units. The functions that examine
 * characters decode the UTF-8 text to code points first and encode their result again, so that a
 * character of several bytes isn't cut apart.
 */
#include "core/locale/string_util.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/app_blueprint_storage.h"
#include "engine/device/digest.h"
#include "engine/render/flat/layout.h"
#include "engine/time/local_clock.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "foundation/time/time_util.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include <algorithm>
#include <unicode/uchar.h>

namespace {
// Time spans are counted in ticks of 100 nanoseconds.
constexpr int64_t second = 10'000'000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;

// Inserts the parameters into the text. Expressions in a parameter aren't evaluated, because many parameters are names
// that other players have chosen.
std::string Expanded(std::string text, const std::vector<StringUtil::Parameter>& parameters) {
    auto blackboard = DataManager::Instance().Blackboard;
    // Without a blackboard the result is empty, even if the text has no parameters.
    if (!blackboard) return "";
    // Parameter i becomes the variable named by its index, so the first is "0". Absent parameters
    // set no variable.
    for (size_t i = 0; i < parameters.size(); ++i)
        if (auto& p = parameters[i])
            blackboard->SetVar(
                std::to_string(i), New<BehaviorTree::PrimitiveVariable>(New<BehaviorTree::StringValue>(*p)));
    return blackboard->GetStringFromExpr(text);
}

struct Amount {
    int64_t count;
    const char* unit; // the ID of the text after the number
};
// Written compares this pointer and not the characters, so an amount of minutes has to use this
// constant instead of an equal literal.
constexpr const char* Minute = "Time_Min";

// Days have no upper limit, while the smaller units hold what is left over: 90,061 seconds are 1
// day, 1 hour, 1 minute and 1 second.
Amount Days(TimeSpan t) { return {t.ticks / day, "Time_Day"}; }
Amount Hours(TimeSpan t) { return {t.ticks / hour % 24, "Time_Hour"}; }
Amount Minutes(TimeSpan t) { return {t.ticks / minute % 60, Minute}; }
Amount Seconds(TimeSpan t) { return {t.ticks / second % 60, "Time_Sec"}; }

// Returns text such as "3h 5m". In Chinese, the word for minutes is different at the end of the text.
std::string Written(const std::vector<Amount>& parts, std::string_view format = "D") {
    std::string out;
    for (auto& part : parts) {
        bool endsInMinutes = part.unit == Minute && &part == &parts.back();
        auto text =
            FormatNumber(part.count, format) + StringUtil::GetUIString(endsInMinutes ? "Time_Minutes" : part.unit);
        // The text so far becomes the first parameter of the next join: hours and minutes are
        // joined first, then that text and the seconds.
        out = out.empty() ? text : StringUtil::GetUIString("Time_Parts", out, text);
    }
    return out;
}

std::string FullTimeSpan(TimeSpan t, bool withSeconds) {
    std::vector<Amount> parts{Days(t), Hours(t), Minutes(t)};
    if (withSeconds) parts.push_back(Seconds(t));
    // Parts of zero are left out, so 3 h 0 min 5 s shows hours and seconds.
    std::erase_if(parts, [](auto& part) { return part.count <= 0; });
    // If nothing remains, the text is zero seconds, even when seconds weren't requested: 45 s
    // without seconds gives 0 s.
    return Written(parts.empty() ? std::vector{Seconds({})} : parts);
}
}

namespace StringUtil {
std::string GetUIString(std::string id) { return BlueprintStorage::GetUIString(id); }

std::string GetUIString(std::string id, Parameter p0, Parameter p1, Parameter p2, Parameter p3) {
    return Expanded(GetUIString(id), {p0, p1, p2, p3});
}

std::string GetAppUIString(std::string id) { return AppBlueprintStorage::Instance().GetUIString(id); }

std::string GetAppUIString(std::string id, Parameter p0, Parameter p1, Parameter p2, Parameter p3) {
    return Expanded(GetAppUIString(id), {p0, p1, p2, p3});
}

std::string GetLevel(int level) { return GetUIString("LevLock", std::to_string(level)); }

std::string GetWeight(float kilograms) { return GetUIString("Unit_Kilogram", FormatNumber(kilograms, "0.###")); }

bool HasFinalConsonant(std::string_view text) {
    constexpr std::u32string_view ascCharsHasFinal = U"lmnrLMNR0136789"; // their Korean names end with a consonant
    constexpr int finals = 28; // possible ends of a syllable; the first stands for no consonant
    if (text.empty()) return false;
    char32_t last = gfx::Characters(text).back();
    // Unicode lists the syllables in groups of 28 that differ in their final consonant, beginning
    // with the one that has none. U+AC00 has offset 0 and no final; U+AC01 has offset 1 and ends
    // in a consonant.
    if (last >= HANGUL_UNICODE_START && last <= HANGUL_UNICODE_END) return (last - HANGUL_UNICODE_START) % finals != 0;
    return ascCharsHasFinal.find(last) != ascCharsHasFinal.npos;
}

std::string GetPureLetterString(std::string_view text) {
    // The markup has to go first, or the letters inside the tags would be kept.
    auto characters = gfx::Characters(gfx::WithoutMarkup(text));
    std::erase_if(characters, [](char32_t c) { return !u_isalnum(UChar32(c)); });
    return gfx::Utf8(characters);
}

int GetUtf16Length(std::string_view text) { return gfx::Utf16Length(gfx::Characters(text)); }

int GetFixedWidth(std::string_view text) {
    int width = 0;
    // "Other letters" include Hangul, Chinese characters and kana. Characters above U+FFFF, such
    // as most emoji, also take two columns.
    for (char32_t c : gfx::Characters(text)) width += c > 0xFFFF || u_charType(UChar32(c)) == U_OTHER_LETTER ? 2 : 1;
    return width;
}

std::string GetColonTimeSpanString(TimeSpan t) {
    // Hours aren't split into days: 25 hours give 25:00:00.
    return Format("{0:00}:{1:00}:{2:00}", t.ticks / hour, t.ticks / minute % 60, t.ticks / second % 60);
}

std::string GetShortTimeSpanString(TimeSpan t, bool skipZero, bool veryShort) {
    auto two = [=](Amount first, Amount next) {
        // With skipZero, 2 h 0 min is written as hours alone; veryShort drops the second unit
        // whatever its value.
        return veryShort || (skipZero && next.count == 0) ? Written({first}) : Written({first, next});
    };
    // Exactly one minute is still written as 60 seconds, so the seconds aren't reduced modulo 60
    // here.
    if (t.ticks <= minute) return Written({{t.ticks / second, "Time_Sec"}});
    if (t.ticks < hour) return two(Minutes(t), Seconds(t));
    if (t.ticks < day) return two(Hours(t), Minutes(t));
    return veryShort ? Written({Days(t)}) : GetShortTimeSpanHourString(t);
}

std::string GetShortTimeSpanHourString(TimeSpan t) {
    // 49 hours give 2 days and 1 hour; 48 hours give just 2 days.
    return t.ticks / hour % 24 ? Written({Days(t), Hours(t)}) : Written({Days(t)});
}

std::string GetFullTimeSpanString(TimeSpan t) { return FullTimeSpan(t, true); }

std::string GetFullTimeSpanStringExceptSec(TimeSpan t) { return FullTimeSpan(t, false); }

std::string GetPastTimeSpanString(DateTime now, DateTime past, TimeSpan minTime) {
    bool beforeGame = GameManager->CurrentScene == SceneType::FrontendMenu; // the game's data may not be loaded yet
    auto text = [=](const char* id) { return beforeGame ? GetAppUIString(id) : GetUIString(id); };
    auto counted = [=](const char* id, int64_t n) { return Expanded(text(id), {std::to_string(n)}); };
    auto span = now - past;
    // This test comes first, so a large minTime also covers spans that would otherwise be counted.
    // If `past` is later than `now`, the span is negative and ends here or in the next case.
    if (span < minTime) return text("Time_JustAgo");
    if (span.ticks <= minute) return text("Time_JustNow");
    if (span.ticks < hour) return counted("Time_MinutesAgo", span.ticks / minute);
    if (span.ticks < day) return counted("Time_HoursAgo", span.ticks / hour);
    if (span.ticks < 7 * day) return counted("Time_DaysAgo", span.ticks / day);
    // The divisions round down, and a month counts as 31 days: 13 days are 1 week, 40 days are 1
    // month, and 364 days are 11 months.
    if (span.ticks < 31 * day) return counted("Time_WeeksAgo", span.ticks / (7 * day));
    if (span.ticks < 365 * day) return counted("Time_MonthsAgo", span.ticks / (31 * day));
    return counted("Time_YearsAgo", span.ticks / (365 * day));
}

// Counts whole days, so 149 days and 23 hours still pass. So does a time that is already over.
bool IsShowRemainTime(DateTime t) { return (t - ServerClock->Now()).ticks / day < 150; }

std::string GetStringRemainTime(DateTime t, bool isOverCheck) {
    if (isOverCheck && !IsShowRemainTime(t)) return "";
    auto left = t - ServerClock->Now();
    if (left.ticks >= day) return Written({Days(left), Hours(left)}, "D2");
    std::vector<Amount> parts{Hours(left), Minutes(left), Seconds(left)};
    if (left.ticks < hour) parts.erase(parts.begin());
    // Less than a minute is also less than an hour, so the hours are already gone and this removes
    // the minutes: 45 s leaves the seconds alone.
    if (left.ticks < minute) parts.erase(parts.begin());
    return Written(parts, "D2");
}

std::string GetDaysInMonth() {
    auto now = Calendar::Of(ServerClock->Now());
    // Today isn't counted: on the 10th of a month with 30 days, 20 are left and the text is "20D".
    int left = Calendar::DaysInMonth(now.year, now.month) - now.day;
    if (left > 6) return FormatNumber(int64_t(left), "D2") + "D";
    auto today = Calendar::Of(LocalClock::Now() + LocalClock::UtcOffset());
    Calendar lastDay{today.year, today.month, Calendar::DaysInMonth(today.year, today.month), 0, 0, 0, 0, 0};
    return GetStringRemainTime(lastDay.ToDateTime(), false);
}

std::string GetStringFromList(const std::vector<std::string>& list) {
    std::string out;
    // The first element is recognised by its address, so a later one with the same text still gets
    // its comma.
    for (auto& s : list) out += (&s == &list.front() ? "" : ",") + s;
    return out;
}

std::vector<std::string> ParseText(std::string_view text, std::string_view delimiters, char qualifier) {
    std::vector<std::string> tokens;
    if (text.empty()) return tokens;
    auto line = gfx::Characters(text), borders = gfx::Characters(delimiters);
    // The end of the text counts as a border, so a closing qualifier may be the last character.
    auto atBorder = [&](size_t i) { return i >= line.size() || borders.find(line[i]) != borders.npos; };
    std::u32string token;
    bool quoted = false;
    for (size_t i = 0; i < line.size(); ++i) {
        // A qualifier opens or closes a quotation only next to a border. Inside a word, like the
        // apostrophe in it's, it is an ordinary character.
        if (line[i] == char32_t(qualifier) && (quoted ? atBorder(i + 1) : i == 0 || atBorder(i - 1)))
            quoted = !quoted;
        else if (!atBorder(i))
            token += line[i];
        else if (!quoted && !token.empty())
            tokens.push_back(gfx::Utf8(std::exchange(token, {})));
    }
    // Empty tokens between delimiters are skipped, but the last token is added even if empty:
    // "a,,b," gives "a", "b" and "".
    tokens.push_back(gfx::Utf8(token));
    return tokens;
}

std::string GetLowerCaseString(std::string_view text) {
    auto name = gfx::Characters(text);
    auto isUpper = [&](size_t i) { return u_isupper(UChar32(name[i])); };
    auto beginsWord = [&](size_t i) {
        if (i == 0 || !isUpper(i)) return false;
        // A word begins after a lower-case letter, or at the last capital of a run if a character
        // that isn't a capital follows: HTTPServerId becomes http_server_id. A digit before a
        // capital starts no word: Level2Up becomes level2up.
        return u_islower(UChar32(name[i - 1])) || (isUpper(i - 1) && i + 1 < name.size() && !isUpper(i + 1));
    };
    std::u32string out;
    for (size_t i = 0; i < name.size(); ++i) {
        if (beginsWord(i)) out += '_';
        out += char32_t(u_tolower(UChar32(name[i])));
    }
    return gfx::Utf8(out);
}

std::string GetShortHash(std::string_view text, size_t n) {
    if (text.empty()) return "";
    auto characters = gfx::Characters(text);
    // Without this limit, the start of the tail would underflow. The two ends may overlap: "abc"
    // with n = 2 gives "ab..bc".
    n = std::min(n, characters.size());
    return gfx::Utf8(characters.substr(0, n) + U".." + characters.substr(characters.size() - n));
}

std::string Base64Encoding(std::string_view text, const std::string& encoding) {
    return ToBase64(TextEncoding::ToBytes(text, encoding));
}

// Escapes the text but doesn't put quotation marks around it.
std::string ToJsonString(std::string_view text) {
    std::string out;
    out.reserve(text.size() + 4);
    for (char c : text) switch (c) {
        case '\b': out += "\\b"; break;
        case '\t': out += "\\t"; break;
        case '\n': out += "\\n"; break;
        case '\f': out += "\\f"; break;
        case '\r': out += "\\r"; break;
        case '"':
        case '\\':
        case '/': (out += '\\') += c; break;
        default:
            // As a signed char, a byte of a multi-byte character would be negative and be escaped
            // too; the cast lets UTF-8 through unchanged.
            if (uint8_t(c) < ' ')
                out += "\\u" + FormatNumber(int64_t(c), "X4");
            else
                out += c;
        }
    return out;
}

std::string GetRandomHexNumber(int digits) {
    std::string out;
    for (int i = 0; i < digits; ++i) out += "0123456789abcdef"[size_t(Random::Range(0, 16))];
    return out;
}

// Hashes the decoded bytes, not the Base64 text. The 16 bytes of the digest give 24 characters.
std::string MD5HashCrypt(std::string_view base64) {
    auto bytes = FromBase64(base64);
    if (!bytes) throw std::invalid_argument("not Base64");
    return ToBase64(Md5(*bytes));
}
}
