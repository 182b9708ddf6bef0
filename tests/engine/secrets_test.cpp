/*
 * Compares what WithoutSecrets returns for URLs, JSON, escaped JSON, headers and lists of
 * settings: a secret's value gives way to ***, while the text around it stays the same.
 */
#include "engine/app/secrets.h"
#include <gtest/gtest.h>

TEST(Secrets, AreNeverLogged) {
    // An empty value stays empty, but null is masked. MaxPondFishingTokenCount keeps its 5
    // although its name contains Token.
    std::pair<const char*, const char*> cases[] = {
        {"GET https://hub:443/login?id=5&access_token=abc.def&x=1",
            "GET https://hub:443/login?id=5&access_token=***&x=1"},
        {R"({"user":"ann","Password" : "a \"b, c","level":3})", R"({"user":"ann","Password" : "***","level":3})"},
        {R"(body "{\"sessionKey\":\"k1\",\"town\":7}")", R"(body "{\"sessionKey\":\"***\",\"town\":7}")"},
        {"Authorization: Bearer abc def\nHost: x", "Authorization: ***\nHost: x"},
        {"GlobalSessionKey = 4711, P2pGroupID = 3", "GlobalSessionKey = ***, P2pGroupID = 3"},
        {R"({"token":"","secret":null})", R"({"token":"","secret":***})"},
        {"token=", "token="},
        {"MaxPondFishingTokenCount: 5; http://a/b", "MaxPondFishingTokenCount: 5; http://a/b"},
    };
    for (auto [text, safe] : cases) EXPECT_EQ(WithoutSecrets(text), safe);
}
