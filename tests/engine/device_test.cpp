/*
 * Checks what the engine reports about the device, how cultures format and compare text, and
 * whether digests and encodings give known results. The tests don't depend on each other; the date
 * tests share one fixed moment, noon.
 */
#include "engine/device/culture.h"
#include "engine/device/device_info.h"
#include "engine/device/digest.h"
#include "engine/web/http_date.h"
#include "game_test.h"

namespace device_tests {
namespace {
using DeviceTest = GameTest;
constexpr DateTime noon{638'452'368'000'000'000}; // 5 March 2024, 12:00
}

// The id must outlast the game, while network is a callable that a test can replace with its own.
TEST_F(DeviceTest, KeepsItsIdAndLetsTestsReplaceItsProperties) {
    std::string id = ThisDevice->id;
    EXPECT_EQ(id.size(), 32u);
    EXPECT_GT(ThisDevice->memory, 0);
    EXPECT_NE(ThisDevice->operatingSystem, "");
    ThisDevice->network = [] { return Reachability::CarrierData; };
    EXPECT_EQ(ThisDevice->network(), Reachability::CarrierData);
    EndGame();
    EXPECT_EQ(ThisDevice->id, id);
}

TEST_F(DeviceTest, EachCultureHasItsOwnFormatsAndSortOrder) {
    auto chinese = Culture::Find("zh-CN"), english = Culture::Find("en-US"), german = Culture::Find("de-DE");
    EXPECT_FALSE(Culture::Find("zh_CN") || Culture::Find("ja-") || Culture::Find(""));
    // Joins three separators in one check: the English group comma, the German group point and the
    // German decimal comma.
    EXPECT_EQ(english->group + german->group + german->point, ",.,");
    EXPECT_EQ(chinese->FormatDate(noon, "D"), "2024年3月5日");
    EXPECT_EQ(english->FormatDate(noon, "D"), "March 5, 2024");
    EXPECT_EQ(Culture::Invariant()->FormatDate(noon, "yyyy/MM/dd HH:mm"), "2024/03/05 12:00");
    EXPECT_LT(english->Compare("apple", "Banana"), 0);
    EXPECT_LT(chinese->Compare("阿", "北"), 0); // by pronunciation: a, bei
    EXPECT_GT(english->Compare("阿", "北"), 0); // by radical
    // The second word is in full-width letters, so width has to be ignored as well as case.
    EXPECT_TRUE(english->EqualsIgnoringCase("Delete", "ｄＥＬＥＴＥ"));
    EXPECT_FALSE(english->EqualsIgnoringCase("Delete", "Deleted"));
}

TEST_F(DeviceTest, ComputesDigestsAndEncodings) {
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(HmacSha256("key", "The quick brown fox jumps over the lazy dog")),
        "f7bc83f430538424b13298e6aa6fb143ef4d59a14946175997479dbc2d1a3cd8");
    EXPECT_EQ(Xxh32("abc"), 0x32d153ffu);
    EXPECT_EQ(ToHex(Xxh128("abc")), "06b05ab6733a618578af5f94892f3950");
    // The lengths 0 to 4 cover each possible remainder of a division by three, on which the
    // padding depends. The last text has bytes above 127.
    for (std::string bytes : {"", "a", "ab", "abc", "\xff\xfe\xfd\xfc"}) EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes);
    EXPECT_EQ(ToBase64("ab"), "YWI=");
    // In turn: missing padding, padding in the middle, too much padding, and a character from the
    // URL variant of the alphabet.
    for (auto* wrong : {"YWI", "YW=I", "Y===", "YW-I"}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
    EXPECT_EQ(ToHttpDate(noon), "Tue, 05 Mar 2024 12:00:00 GMT");
    EXPECT_EQ(FromHttpDate("Tue, 05 Mar 2024 12:00:00 GMT"), noon);
    EXPECT_FALSE(FromHttpDate("tomorrow"));
}
}
