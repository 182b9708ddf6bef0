/*
 * Converts texts to numbers, characters, times and whole records, and checks which texts are
 * refused. For records, the text is split at commas and the parts fill the fields in order.
 * Refusals arrive as FormatError, except that ToBoolean answers false for a text it doesn't know.
 */
#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/convertible_string.h"
#include "protocol/event.h"
#include "protocol/login.h"
#include "protocol/town.h"

namespace {
class ConvertibleStringTest : public GameTest {};

template<class R> std::string Converted(const char* text) { return Text(*Orvo::ConvertibleString(text).ToType<R>()); }
}

TEST_F(ConvertibleStringTest, ReadsOnlyCompleteTexts) {
    using S = Orvo::ConvertibleString;
    EXPECT_EQ(S(" 42 ").ToInt32(), 42);
    // An empty text gives the default value, whereas a single space is refused below.
    EXPECT_EQ(S("").ToInt32(), 0);
    EXPECT_EQ(S("").ToDateTime(), DateTime());
    EXPECT_FLOAT_EQ(S("-1.5e2").ToSingle(), -150);
    EXPECT_EQ(S("1,234.5").ToDouble(), 1234.5);
    // ToSingle accepts an exponent, but ToDecimal doesn't.
    EXPECT_THROW(S("1e2").ToDecimal(), FormatError);
    // The limit is one UTF-16 unit, not one byte: the second and third texts have two and three
    // bytes in UTF-8.
    EXPECT_EQ((std::u16string{S("a").ToChar(), S("é").ToChar(), S("中").ToChar()}), u"aé中");
    EXPECT_THROW(S("ab").ToChar(), FormatError);
    for (auto text : {"4.5", "1,000", "2147483648", "4 2", " "}) EXPECT_THROW(S(text).ToInt32(), FormatError) << text;
    for (auto text : {"1", "true"}) EXPECT_TRUE(S(text).ToBoolean()) << text;
    for (auto text : {"True", "TRUE", "yes", "0", ""}) EXPECT_FALSE(S(text).ToBoolean()) << text;
}

TEST_F(ConvertibleStringTest, ConvertsPartsBetweenCommasToRecords) {
    EXPECT_EQ(Converted<Orvo::Vector3f>("1.5,2,-3"), "{X: 1.500000, Y: 2.000000, Z: -3.000000}");
    // Spaces around a part are ignored, and so is a part beyond the last field.
    EXPECT_EQ(Converted<Orvo::GrPos>("3, 4,5"), "{X: 3, Y: 4}");
    EXPECT_EQ(Converted<Blueprint::BingoLineRewardDecl>("Crystal,30"), "{RewardType: Crystal, CountOrID: 30}");
    // An enum can be given by name or by number, but the name must match in case.
    EXPECT_EQ(Converted<Blueprint::BingoLineRewardDecl>("2,30"), "{RewardType: Crystal, CountOrID: 30}");
    EXPECT_THROW(Converted<Blueprint::BingoLineRewardDecl>("crystal,30"), FormatError);
    EXPECT_THROW(Converted<Orvo::GrPos>("1,,2"), FormatError);
    EXPECT_THROW(Converted<Orvo::GrPos>(""), FormatError);
    EXPECT_THROW(Converted<Orvo::AvatarHead>("1"), FormatError) << "although it begins with a number";
}

TEST_F(ConvertibleStringTest, FieldsWithoutAPartAreNotSent) {
    auto color = Orvo::ConvertibleString("255,128,0").ToType<Orvo::Color>();
    // The length is explicit because the bytes contain zeros, at which a plain literal would end.
    // 255 is doubled to 510 and written as FE 03.
    EXPECT_EQ(Encode(*color), std::string("\x14\xfe\x03\x14\x80\x02\x14\x00\x00", 9)); // R, G and B, no A
}
