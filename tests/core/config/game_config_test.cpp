/*
 * Checks which entry address and which version strings GameConfig derives from its settings. The
 * first test writes deployment.ini before it asks GameConfig for anything, then changes the
 * developer's address and the fallback to see which one wins. The second test changes the version
 * tag and formats again.
 */
#include "core/config/game_config.h"
#include "engine/assets/new_file.h"
#include "game_test.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

using GameConfigTest = GameTest;

TEST_F(GameConfigTest, TheDeploymentsSettingsAreReadFromItsFile) {
    // The slashes and blanks at the end of the first value are cut, so "/meta/ /" still gives
    // "/meta/AOS/". The line without an equals sign is the one error.
    WriteFile(Application::DataFolder() + "/deployment.ini",
        "EntryMetaUrl = http://a.example/meta/ /\nwhat\nEntryMetaFallbackUrl=http://b.example\nQuillonHubClientID=7\n");
    EXPECT_EQ(GameConfig::GetEntryMetaUrl(false), "http://a.example/meta/AOS/EntryP3.json");
    EXPECT_EQ(GameConfig::GetEntryMetaUrl(true), "http://b.example/AOS/EntryP3.json");
    EXPECT_EQ(GameConfig::Build->QuillonHubClientID, "7");
    EXPECT_EQ(TakeErrors().size(), 1u) << "for the invalid line";
    DataManager::Instance().Local->Set(PlayerLocalData::Key::Dev_EntryMetaUrl, "http://c.example/x");
    EXPECT_EQ(GameConfig::GetEntryMetaUrl(false), "http://c.example/x") << "the developer's own address";
    GameConfig::Build->EntryMetaFallbackUrl = "";
    EXPECT_EQ(GameConfig::GetEntryMetaUrl(true), "");
}

TEST_F(GameConfigTest, VersionStringsAreFormatted) {
    EXPECT_EQ(GameConfig::GetVersionString(), "P3.A3.R121");
    EXPECT_EQ(GameConfig::GetAssetBundleMetaFilename(), "MetaV0003.json");
    EXPECT_EQ(GameConfig::GetObbFilename(), "main.12101.com.veltra.hollowmere.obb");
    GameConfig::Version->Tag = "rc1";
    EXPECT_EQ(GameConfig::GetVersionString(), "P3.A3.R121-rc1");
    EXPECT_EQ(GameConfig::GetVersionForCrashReporter(), "1.6.121-rc1");
}
