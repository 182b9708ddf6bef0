/*
 * Checks the functions that turn values into text for the player: numbers, placeholders, time
 * spans and ages, as well as parsing, encoding and comparing of texts. Most results depend on two
 * things the fixture sets up, the current Locale and the sample tables with the phrases. Tests
 * that need another language replace the Locale midway, and times are fixed by setting the clock
 * or passing them in.
 */
#include "app/sample_data.h"
#include "core/game/game_manager.h"
#include "core/locale/app_blueprint_storage.h"
#include "core/locale/locale.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/time/local_clock.h"
#include "foundation/text/jaro_winkler_distance.h"
#include "foundation/time/time_util.h"
#include "game_test.h"
#include "platform/text/text_service.h"

namespace {
struct StringUtilTest : GameTest {
    StringUtilTest() {
        // The language must be set before the tables are loaded, because they are filled with its
        // phrases. A test that changes the language later has to load them again.
        Locale::Current() = New<Locale>(Language::en, "");
        LoadSampleTables();
    }
};

TEST_F(StringUtilTest, NumbersAreFormattedForThePlayersLanguage) {
    EXPECT_EQ(ToNumberString(1234567), "1,234,567");
    EXPECT_EQ(ToNumberString(int64_t(-999)), "-999");
    // Halves are rounded away from zero, not to the even neighbour, so 2.5 gives 3 and -2.5 gives
    // -3.
    EXPECT_EQ(ToNumberString(2.5), "3");
    EXPECT_EQ(ToNumberString(-2.5f), "-3");
    // A number that rounds to zero loses its minus sign.
    EXPECT_EQ(ToNumberString(-0.2), "0");
    EXPECT_EQ(ToNumberString(7, "D2"), "07");
    EXPECT_EQ(ToNumberString(-1234.5f, "N2"), "-1,234.50");
    // The nearest double to 1.005 lies slightly below it, so rounding the binary value would give
    // 1.00.
    EXPECT_EQ(ToNumberString(1.005, "N2"), "1.01") << "rounds the written digits";
    // The carry runs through all digits and adds one, so the separators must be placed after
    // rounding.
    EXPECT_EQ(ToNumberString(999999.996, "N2"), "1,000,000.00");
    Locale::Current() = New<Locale>(Language::zh_s, "");
    EXPECT_EQ(ToNumberString(1234567.5, "N2"), "1,234,567.50");
    Locale::Current() = New<Locale>(Language::de, "DE");
    EXPECT_EQ(ToNumberString(1234567.5, "N2"), "1.234.567,50");
}

TEST_F(StringUtilTest, PlaceholdersAreReplacedByFormattedValues) {
    // Doubled braces stand for single ones. A width of 3 aligns to the right and -3 to the left,
    // and é counts as one character although it takes two bytes.
    EXPECT_EQ(Format("{0}/{1:00}{{{0,3}|{0,-3}}}", "é", 7), "é/07{  é|é  }");
    EXPECT_EQ(
        Format("{0:0.###} {0:0.0} {0:F3} {0:P0} {0:#,##0.#}", 1234.25), "1234.25 1234.3 1234.250 123,425% 1,234.3");
    // The minus sign is not counted among the two digits of "00".
    EXPECT_EQ(Format("{0:X2} {0:x} {1:00}", 10, -5), "0A a -05");
    // Among these are an index beyond the two arguments, one too large for an integer and an
    // excessive precision; each must throw rather than give a partial text.
    for (auto* bad : {"{0", "}", "{2}", "{-1}", "{0:N9999}", "{0:?}", "{99999999999999999999}"})
        EXPECT_THROW(Format(bad, 1, 2), BadFormat) << bad;
}

TEST_F(StringUtilTest, AnInsertedNameIsNotTreatedAsAScript) {
    // The braces and the $L call in the value must come out unchanged; a further pass over the
    // finished text would take them for a placeholder and a script.
    EXPECT_EQ(StringUtil::GetUIString("Time_DaysAgo", "$L.Remove(x){you}"), "$L.Remove(x){you}d ago");
}

TEST_F(StringUtilTest, TimeSpansShowTheirLargestUnits) {
    using namespace StringUtil;
    auto at = [](int d, int h, int m, int s) { return Seconds(((d * 24 + h) * 60 + m) * 60 + s); };
    // A full minute is still counted in seconds, and five minutes keep their "0s". From a day
    // upwards a second unit of zero is left out, so 1 day and 5 minutes give "1d".
    EXPECT_EQ(GetShortTimeSpanString(at(0, 0, 1, 0)), "60s");
    EXPECT_EQ(GetShortTimeSpanString(at(0, 0, 5, 0)), "5m 0s");
    EXPECT_EQ(GetShortTimeSpanString(at(0, 1, 0, 9), true), "1h");
    EXPECT_EQ(GetShortTimeSpanString(at(1, 0, 5, 0)), "1d");
    EXPECT_EQ(GetShortTimeSpanString(at(1, 2, 5, 0)), "1d 2h");
    // The last argument keeps only the largest unit.
    EXPECT_EQ(GetShortTimeSpanString(at(1, 2, 5, 0), false, true), "1d");
    EXPECT_EQ(GetFullTimeSpanString(at(0, 0, 0, 0)), "0s");
    EXPECT_EQ(GetFullTimeSpanString(at(2, 0, 4, 5)), "2d 4m 5s");
    EXPECT_EQ(GetFullTimeSpanStringExceptSec(at(0, 3, 0, 5)), "3h");
    // Days are turned into hours here: 4 * 24 + 5 = 101.
    EXPECT_EQ(GetColonTimeSpanString(at(4, 5, 6, 7)), "101:06:07");
    Locale::Current() = New<Locale>(Language::zh_s, "");
    LoadSampleTables();
    EXPECT_EQ(GetFullTimeSpanString(at(2, 3, 4, 5)), "2天3小时4分5秒");
    EXPECT_EQ(GetFullTimeSpanStringExceptSec(at(0, 3, 4, 5)), "3小时4分钟");
}

TEST_F(StringUtilTest, AgesShowOnlyTheirLargestUnit) {
    // A fixed time far enough from zero that 400 days before it is still a valid date.
    DateTime now{Seconds(1e9).ticks};
    auto age = [&](double seconds) { return StringUtil::GetPastTimeSpanString(now, now + Seconds(-seconds)); };
    constexpr double day = 86400;
    // A time in the future, as clocks that differ may produce, is treated like the present.
    EXPECT_EQ(age(-5), "Just now");
    EXPECT_EQ(age(61), "1m ago");
    EXPECT_EQ(age(45 * day), "1mo ago");
    EXPECT_EQ(age(400 * day), "1y ago");
    EXPECT_EQ(StringUtil::GetPastTimeSpanString(now, now, Seconds(60)), "A moment ago");
    // In the frontend the phrases come from the application's own storage. The sample tables are
    // still English at this point, so a Chinese answer proves which source was used.
    GameManager->CurrentScene = SceneType::FrontendMenu;
    AppBlueprintStorage::Instance().Load();
    Locale::Current() = New<Locale>(Language::zh_s, "");
    EXPECT_EQ(age(7200), "2小时前") << "the application's own text";
}

TEST_F(StringUtilTest, RemainingTimeIsMeasuredByTheServersClock) {
    DateTime now = Calendar{2024, 2, 20, 12, 0, 0, 0, 0}.ToDateTime();
    // No server time has been received, so the server's clock follows the local one.
    LocalClock::Set(now);
    // 90000 seconds are one day of 86400 and one hour of 3600.
    EXPECT_EQ(StringUtil::GetStringRemainTime(now + Seconds(90000), false), "01d 01h");
    EXPECT_EQ(StringUtil::GetStringRemainTime(now + Seconds(3605), false), "01h 00m 05s");
    EXPECT_EQ(StringUtil::GetStringRemainTime(now + Seconds(-5), false), "-05s");
    EXPECT_EQ(StringUtil::GetStringRemainTime(now + Seconds(86400 * 150), true), "");
    // Counts the days left after today: 29 - 20 = 9.
    EXPECT_EQ(StringUtil::GetDaysInMonth(), "09D") << "in a leap year";
}

TEST_F(StringUtilTest, TextsAreMeasuredFilteredAndConverted) {
    using namespace StringUtil;
    // The last character decides. Hangul syllables come in groups of 28, the first of which has no
    // final consonant; U+AC00 starts such a group and U+AC01 is the next one.
    EXPECT_TRUE(HasFinalConsonant("a\uAC01"));
    EXPECT_TRUE(HasFinalConsonant("L") && HasFinalConsonant("9"));
    EXPECT_FALSE(HasFinalConsonant("\uAC00") || HasFinalConsonant("2") || HasFinalConsonant(""));
    // A Hangul syllable is two columns wide: 1 + 1 + 2 = 4.
    EXPECT_EQ(GetFixedWidth("ab\uAC00"), 4);
    EXPECT_EQ(GetPureLetterString("[FF0000]Tom! 3\u4E2D\u6587[-]"), "Tom3\u4E2D\u6587");
    // A run of capitals is one word, except that its last capital belongs to the lower-case
    // letters that follow: GUITex becomes gui_tex.
    EXPECT_EQ(GetLowerCaseString("GUITexItemID"), "gui_tex_item_id");
    EXPECT_EQ(GetLowerCaseString("UIStateIdle"), "ui_state_idle");
    EXPECT_EQ(GetShortHash("0123456789", 2), "01..89");
    // Characters are counted, not bytes, so no character is cut in half.
    EXPECT_EQ(GetShortHash("一二三四", 1), "一..四");
}

TEST_F(StringUtilTest, LinesAreSplitAtDelimitersOutsideQuotes) {
    auto parse = [](const char* line) { return StringUtil::ParseText(line, ", ", '"'); };
    // A comma followed by a blank makes no empty field. Within quotes a delimiter does not split
    // the field but is left out, so "b c" becomes bc.
    EXPECT_EQ(parse("a, \"b c\", d"), (Texts{"a", "bc", "d"}));
    EXPECT_EQ(parse("a,"), (Texts{"a", ""}));
    EXPECT_EQ(parse("a\"b c\""), (Texts{"a\"b", "c\""})) << "a quote inside a word is an ordinary character";
    EXPECT_EQ(parse(""), Texts());
}

TEST_F(StringUtilTest, TextsAreEncodedAndHashed) {
    using namespace StringUtil;
    EXPECT_EQ(ToJsonString("a/\"\x1F\n\u4E2D"), "a\\/\\\"\\u001F\\n\u4E2D");
    EXPECT_EQ(Base64Encoding("\u4E2D"), "5Lit");
    EXPECT_EQ(MD5HashCrypt("YWJj"), "kAFQmDzST7DWlj99KOF/cg==");
    // The argument must be Base64, and three characters without padding are not.
    EXPECT_THROW(MD5HashCrypt("123"), std::invalid_argument);
    // An odd length is allowed, so the digits cannot simply be made in pairs from whole bytes.
    EXPECT_EQ(GetRandomHexNumber(5).size(), 5u);
    EXPECT_EQ(GetRandomHexNumber(500).find_first_not_of("0123456789abcdef"), std::string::npos);
}

TEST_F(StringUtilTest, SimilarTextsHaveAHighProximity) {
    using JaroWinklerDistance::proximity;
    EXPECT_EQ(proximity("town", "town"), 1);
    EXPECT_EQ(proximity("abc", "xyz") + proximity("", "a"), 0);
    EXPECT_NEAR(proximity("martha", "marhta"), 0.9611, 1e-4);
    EXPECT_NEAR(proximity("dixon", "dicksonx"), 0.8133, 1e-4);
    // One of two characters matches: (1/2 + 1/2 + 1) / 3 = 0.6667. The bonus for a common
    // beginning is not added to such a low value; it would give 0.7.
    EXPECT_NEAR(proximity("\u4E2D\u6587", "\u4E2D\u56FD"), 0.6667, 1e-4);
}

TEST_F(StringUtilTest, TextsAreAcceptedIfNoServiceResponds) {
    auto screen = SceneObject::Create("screen")->Add<Component>();
    std::string heard;
    screen->StartRoutine(StringUtil::FilterText(
        "hello", [&](int64_t code, std::string text) { heard += std::to_string(code) + text; }, true));
    // An empty text is not worth a request, and the callback is not called at all, so callers must
    // not wait for it.
    screen->StartRoutine(StringUtil::FilterText("", [&](int64_t, std::string) { heard += "never"; }, true));
    screen->StartRoutine(StringUtil::IsSpamText("buy", [&](bool isSpam) { heard += isSpam ? " spam" : " fine"; }));
    RunFrames(2);
    EXPECT_EQ(heard, "0hello fine");
}

TEST_F(StringUtilTest, DaysOfTheLogBeginAtMidnightInUtcPlus8) {
    EXPECT_EQ(TimeUtil::GetDateString(0), "1970-01-01 08:00:00");
    // Midnight in UTC+8 is 16:00 in UTC, here in milliseconds. One millisecond earlier is still
    // the day before.
    int64_t midnight = 16 * 3'600'000;
    EXPECT_FALSE(TimeUtil::IsSameDay(midnight - 1, midnight));
    EXPECT_TRUE(TimeUtil::IsSameMonth(midnight - 1, midnight));
    // The same day of the next year must differ, so comparing the day alone is not enough.
    EXPECT_FALSE(TimeUtil::IsSameDay(0, 365 * 86'400'000ll));
    // Times before 1970 are rounded down: -1 ms is 07:59, not 08:00.
    EXPECT_EQ(TimeUtil::GetDateString(-1, "yyyyMMdd HHmm"), "19700101 0759");
    // This function counts in seconds and stays in UTC, unlike the two checks above it that use
    // milliseconds and UTC+8.
    EXPECT_EQ(ToDateTimeFromEpoch(-1), (Calendar{1969, 12, 31, 23, 59, 59, 0, 0}.ToDateTime()));
}
}
