// The settings at the start of the game: those of the deployment, and those that the player has saved.
#include "app/startup/saved_settings.h"
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "engine/device/device_info.h"
#include "engine/render/screen.h"
#include "foundation/text/json_util.h"
#include "game_test.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

namespace {
using Key = PlayerLocalData::Key;
using StartSettingsTest = GameTest;

// Both sections are read into the same object. Where the second has a value that it can't use, the
// earlier one stays: null keeps EntryUrl at "e", "no" keeps the patch flag on and 2.5 keeps the
// timeout at 7. PaymentSpace and UseChinseseNLP are absent from it and go back to 2 and true
// instead of keeping 5 and false.
TEST_F(StartSettingsTest, LaterSectionsOfTheEntryMetaOverrideEarlierOnes) {
    auto meta = New<EntryMetaInfo>();
    meta->FromJson(JsonUtil::Read(R"({"AssetUrl":"a", "EntryUrl":"e", "PaymentSpace":5, "UseChinseseNLP":false,
        "EngineWebRequestTimeOuInSec":"7", "KeepAlive":true, "BlueprintsPatchEnabled":"TRUE"})"));
    EXPECT_EQ(meta->PaymentSpace, 5);
    meta->FromJson(JsonUtil::Read(R"({"AssetUrl":"b", "EntryUrl":null, "BlueprintsPatchEnabled":"no",
        "EngineWebRequestTimeOuInSec":2.5})"));
    EXPECT_EQ(meta->AssetUrl + meta->EntryUrl, "be");
    EXPECT_EQ(meta->PaymentSpace, 2);
    EXPECT_TRUE(meta->UseChinseseNLP);
    EXPECT_EQ(GameConfig::Network->EngineWebRequestTimeOuInSec, 7);
    EXPECT_TRUE(GameConfig::CurrentSetting->BlueprintsPatchEnabled);
    EXPECT_EQ(GameConfig::Network->NetworkNotRespondingTimeInSec, 120) << "not in the entry meta";
}

TEST_F(StartSettingsTest, DevelopersSeeTheGivenKeysUnderTheirOwnNames) {
    auto meta = New<EntryMetaInfo>();
    meta->FromJson(JsonUtil::Read(R"({"GCIntervalInSecOnPurgeUnusedAssets":3, "BirdsEyeViewZoomInputDescentTime":1,
        "DebugEventLog":true, "HubPluginUserLog":true, "UserLogToHub":false})"));
    std::string text;
    meta->FillGameInfo(text);
    // Two of the five given keys appear, the switch before the plain number, although the JSON has
    // them the other way round.
    EXPECT_EQ(text, "UserLogToHub=False [00FFFF]# Sending user logs to the hub On/Off[-]\n"
                    "GCIntervalInSecOnPurgeUnusedAssets=3\n");
    EXPECT_TRUE(GameConfig::Logging->UserLogToDebug);
    EXPECT_FALSE(GameConfig::Logging->UserLogToHub);
}

TEST_F(StartSettingsTest, ASmallDeviceStartsInLowQuality) {
    using enum GameConfig::QualityLevel;
    // A saved name wins over the memory rule, by which 1024 is still small and 1025 isn't. An
    // unknown name such as Splendid gives High even at 1024. Rows without a saved name must come
    // first, because the loop never removes a name that it has stored.
    struct {
        int memory;
        std::string saved;
        GameConfig::QualityLevel quality;
    } cases[] = {{1024, "", Low}, {1025, "", High}, {1024, "UltraHigh", UltraHigh}, {1024, "Splendid", High}};
    for (auto& c : cases) {
        ThisDevice->memory = c.memory;
        // Loading writes into this shared setting, so each row starts from High and not from the
        // previous row's result.
        GameConfig::CurrentSetting->Quality = High;
        if (!c.saved.empty()) DataManager::Instance().Local->Set(Key::Setting_Quality, c.saved);
        SavedSettings::LoadSavedSetting();
        EXPECT_EQ(GameConfig::CurrentSetting->Quality, c.quality) << c.memory << " " << c.saved;
    }
}

TEST_F(StartSettingsTest, WideScreensAreRenderedWithFewerPixels) {
    using Size = std::pair<int, int>;
    // In mode 1 the limit depends on the shape: 2560x1440 shrinks to a width of 1920, the wider
    // 3200x1440 to 2560, with a height of 1440 * 2560 / 3200 = 1152. Mode 2 takes the saved width
    // of 1280, and 1080 * 1280 / 2340 = 590.8 is cut to 590. Mode 0 changes nothing.
    struct {
        int mode;
        Size screen, drawn;
    } cases[] = {{1, {1920, 1080}, {1920, 1080}}, {1, {2560, 1440}, {1920, 1080}}, {1, {3200, 1440}, {2560, 1152}},
        {2, {2340, 1080}, {1280, 590}}, {0, {3200, 1440}, {3200, 1440}}};
    auto local = DataManager::Instance().Local;
    local->Set(Key::Setting_ScreenWidth, 1280);
    for (auto& c : cases) {
        std::tie(Screen->width, Screen->height) = c.screen;
        local->Set(Key::Setting_ScreenResolutionMode, c.mode);
        SavedSettings::LoadSavedSetting();
        EXPECT_EQ(Size(Screen->width, Screen->height), c.drawn);
    }
}

TEST_F(StartSettingsTest, TheChosenViewIsRemembered) {
    SavedSettings::LoadSavedSetting();
    EXPECT_EQ(GameConfig::CurrentSetting->CompassOrBirdsEyeView.Get(), 1);
    // Nothing is saved explicitly here: the assignment itself has to reach the local data.
    GameConfig::CurrentSetting->CompassOrBirdsEyeView = 2;
    EXPECT_EQ(DataManager::Instance().Local->Get(Key::Setting_CompassOrBirdsEyeView, 0), 2);
}
}
