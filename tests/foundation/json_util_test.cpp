/*
 * Checks that the JSON reader refuses texts nested too deeply, counting only brackets that are
 * open at the same time and outside of strings.
 */
#include "foundation/text/json_util.h"
#include <gtest/gtest.h>

TEST(JsonUtilTest, OnlyRealNestingCountsAgainstTheLimit) {
    auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    std::string brackets(500, '['), neighbours = "[";
    for (int i = 0; i < 500; ++i) neighbours += "{},";
    struct {
        const char* what;
        std::string text;
        bool isRead;
    } cases[] = {{"at the limit", nested(JsonUtil::DeepestNesting), true},
        {"beyond it", nested(JsonUtil::DeepestNesting + 1), false}, {"side by side", neighbours + "1]", true},
        {"in a text", R"(["\")" + brackets + R"("])", true},
        {"behind a text that ends in a backslash", R"(["\\",)" + nested(500) + "]", false}};
    // A refused text gives a value that isn't an array. An escaped quote keeps the brackets inside
    // the string, while an escaped backslash lets the next quote end it.
    for (auto& c : cases) EXPECT_EQ(JsonUtil::Read(c.text).is_array(), c.isRead) << c.what;
}
