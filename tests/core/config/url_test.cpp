/*
 * Checks that BlueprintsUrl cleans its addresses, drops empty ones and moves on to the next when
 * told to.
 */
#include "core/config/url.h"
#include <gtest/gtest.h>

TEST(Urls, TheNextAddressIsTriedAfterAFailure) {
    BlueprintsUrl url;
    url.SetRetryDelayTimeInSec(3);
    url.SetUrls({"http://a/ ", ""});
    EXPECT_EQ(url.GetUrl(), "http://a/Blueprints/");
    EXPECT_EQ(url.GetRetryDelayTimeInSec(), 3) << "the same address is tried again only after a delay";
    url.AddUrl("http://b");
    EXPECT_EQ(url.GetRetryDelayTimeInSec(), 0);
    url.SelectAlternativeUrl();
    EXPECT_EQ(url.GetUrl(), "http://b/Blueprints/");
    // With two addresses the second switch wraps around to the first, while the switch count goes
    // on to 2.
    url.SelectAlternativeUrl();
    EXPECT_EQ(url.GetUrl(), "http://a/Blueprints/");
    EXPECT_EQ(url.GetUrlAlterCount(), 2);
}
