/*
 * Checks that Parse accepts a text only as a whole, apart from spaces around it, and that a failed
 * call leaves its target as it was. Each test therefore reuses one variable for all its invalid
 * texts and compares it at the end.
 */
#include "engine/object/parse.h"
#include "game_test.h"

namespace {
class ParseTest : public GameTest {};
}

TEST_F(ParseTest, ReadsNumbersThatFillTheWholeText) {
    int8_t small = 5;
    EXPECT_TRUE(Parse("+127 ", small));
    EXPECT_EQ(small, 127);
    // 128 is one more than an int8_t can hold.
    for (auto text : {"128", "", "+", "+-1", "1x", "1.0"}) EXPECT_FALSE(Parse(text, small)) << text;
    EXPECT_EQ(small, 127) << "unchanged";
    // In UTF-8, the comma and the full-width space share their first two bytes, so trimming single
    // bytes would damage the comma.
    EXPECT_EQ(Trimmed("\u3000 \u3000、a\u3000b \u3000"), "、a\u3000b") << "full-width spaces";
}

TEST_F(ParseTest, ReadsDatesWithOrWithoutATime) {
    // A tick is a ten-millionth of a second, counted from the first day of year 1. 18:30 on
    // January 2 is 86400 + 66600 = 153000 seconds after the new year.
    constexpr int64_t second = 10'000'000, newYear2024 = 63839664000 * second;
    struct {
        const char* text;
        int64_t ticks;
    } cases[] = {{"0001-01-01", 0}, {"2024-01-01", newYear2024}, {" 2024/1/2 18:30 ", newYear2024 + 153000 * second},
        {"2024-01-02T18:30:05.25", newYear2024 + 153005 * second + second / 4},
        {"9999-12-31 23:59:59.9999999", 3155378975999999999}};
    for (auto& [text, ticks] : cases) {
        DateTime time;
        EXPECT_TRUE(Parse(text, time)) << text;
        EXPECT_EQ(time.ticks, ticks) << text;
    }
    DateTime untouched{7};
    // 2023 is not a leap year, and hours end at 23 and minutes at 59.
    for (auto text :
        {"", "2024", "2023-02-29", "2024-01-01 24:00", "2024-01-01 10:60", "0-1-1", "-5-1-1", "1 May 2024"})
        EXPECT_FALSE(Parse(text, untouched)) << text;
    EXPECT_EQ(untouched, DateTime{7});
}
