/*
 * Checks how message names become numeric ids, and that texts written with a length in front are
 * read back in order or rejected.
 */
#include "foundation/socket/net_util.h"
#include <gtest/gtest.h>

TEST(NetUtilTest, ComputesMessageIdsAndWritesTexts) {
    // Each character is added after multiplying by 131: 65 * 131 + 66 = 8581.
    EXPECT_EQ(NetUtil::GetMessageId("AB"), 65 * 131 + 66);
    EXPECT_EQ(NetUtil::GetMessageId("NoticeLoginReq"), 1553411865);
    std::string message;
    for (auto& text : {std::string("häuser"), std::string(), std::string(300, 'x')})
        NetUtil::WriteMyString(message, text);
    EXPECT_THROW(NetUtil::WriteMyString(message, std::string(65536, 'x')), std::length_error);
    // The length counts bytes, low byte first: "ä" takes two, so it is 7.
    EXPECT_EQ(message.substr(0, 3), std::string("\x07\0h", 3));
    std::string_view rest = message;
    EXPECT_EQ(NetUtil::ReadMyString(rest), "häuser");
    EXPECT_EQ(NetUtil::ReadMyString(rest), "");
    EXPECT_EQ(NetUtil::ReadMyString(rest).size(), 300u);
    EXPECT_THROW(NetUtil::ReadMyString(rest), std::runtime_error);
    rest = std::string_view(message).substr(0, 5);
    EXPECT_THROW(NetUtil::ReadMyString(rest), std::runtime_error);
}
