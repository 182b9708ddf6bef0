/*
 * Checks how a Locale chooses texts and number formats, and which source decides the language. The
 * second test fills in the player's setting, the build's language and the device's language before
 * it first asks for Locale::Current, which detects the language from them.
 */
#include "core/config/game_config.h"
#include "core/locale/locale.h"
#include "engine/device/device_info.h"
#include "game_test.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

using Locales = GameTest;

TEST_F(Locales, ALanguageWithoutTextsUsesEnglishTextsButItsOwnNumberFormat) {
    // Traditional Chinese with "TW" shows English texts but formats as zh-TW. Japanese without a
    // country has no country to fall back on, so its culture stays empty.
    struct {
        Language lang;
        const char *country, *shown, *shownCountry, *culture;
    } cases[] = {{Language::en, "", "en", "us", "en-US"}, {Language::zh_s, "", "zh_s", "cn", "zh-CN"},
        {Language::ja, "", "en", "", ""}, {Language::zh_t, "TW", "en", "tw", "zh-TW"},
        {Language::de, "de", "en", "de", "de-DE"}};
    for (auto& c : cases) {
        auto locale = New<Locale>(c.lang, c.country);
        EXPECT_EQ(locale->Lang(), c.shown);
        EXPECT_EQ(locale->Country, c.shownCountry);
        EXPECT_EQ(locale->Culture()->name, c.culture);
    }
}

TEST_F(Locales, ThePlayersLanguageOverridesThoseOfTheBuildAndTheDevice) {
    // An unknown name such as "klingon" is ignored and the build's language applies. "fr" is known
    // but has no texts: English is shown, while the build's language becomes fr.
    struct {
        const char* chosen;
        Language build;
        const char* device;
        Language shown, buildAfter;
    } cases[] = {{"en", Language::zh_s, "en-US", Language::en, Language::zh_s},
        {"", Language::zh_s, "en-US", Language::zh_s, Language::zh_s},
        {"klingon", Language::zh_s, "en-US", Language::zh_s, Language::zh_s},
        {"fr", Language::zh_s, "en-US", Language::en, Language::fr},
        {"", Language::System, "zh-CN", Language::en, Language::System}};
    for (auto& c : cases) {
        DataManager::Instance().Local->Set(PlayerLocalData::Key::Setting_Locale, c.chosen);
        GameConfig::Build->Locale = c.build;
        ThisDevice->language = c.device;
        EXPECT_EQ(Locale::Current()->GetLanguage(), c.shown) << c.chosen;
        EXPECT_EQ(GameConfig::Build->Locale, c.buildAfter) << c.chosen;
        Locale::Detect();
        EXPECT_EQ(Locale::Current()->GetLanguage(), c.shown) << c.chosen;
        // Clears the detected locale, so that the next case starts from its own settings.
        EndGame();
    }
}
