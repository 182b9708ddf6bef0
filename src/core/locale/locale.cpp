/*
 * Chooses the game's Locale and keeps it in `current`, one per game. ChooseLocale tries the
 * player's stored setting, then the build's language, then the system's language tag. Current
 * makes the choice on first use, and Detect replaces it. The constructor then narrows the chosen
 * language to one that has texts and looks for a matching culture.
 */
#include "core/locale/locale.h"
#include "core/config/game_config.h"
#include "engine/device/device_info.h"
#include "engine/object/parse.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include <cctype>

// The languages that the device or the hub can select. Others are used only if the player's settings or the build
// specify them.
static constexpr std::array systemLanguages{Language::en, Language::nl, Language::fr, Language::de, Language::id,
    Language::it, Language::pl, Language::pt, Language::ru, Language::es, Language::tr};

bool Locale::IsSupportedSystemLanguage(Language lang) { return std::ranges::count(systemLanguages, lang); }

std::span<const Language> Locale::GetSupportedLanguagesInSetting() { return SupportedLanguages; }

namespace {
struct CurrentLocale final : Obj {
    Ref<Locale> locale;
};

PerGame<CurrentLocale> current;
}

bool Locale::DetectLanguagePreference(std::string country) {
    Language lang;
    if (!Parse(DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_Locale, ""), lang)) return false;
    // A stored language without texts, such as de, is also written to the build's setting. The
    // Locale made from it has English texts.
    if (!IsSupportedLanguage(lang)) GameConfig::Build->Locale = lang;
    current->locale = New<Locale>(lang, std::move(country));
    return true;
}

// Returns the language of a tag such as en-US.
static Language LanguageOfSystem(std::string tag) {
    tag = LowerCase(std::move(tag));
    // "en-US" has become "en-us" and starts with "en". An empty tag, or one such as zh-CN whose
    // language isn't in the list, gives the fallback.
    auto lang = std::ranges::find_if(systemLanguages, [&](Language l) { return tag.starts_with(Name(l)); });
    return lang == systemLanguages.end() ? Locale::FallbackLanguage : *lang;
}

static void ChooseLocale(std::string systemTag, std::string country) {
    if (Locale::DetectLanguagePreference(country)) return;
    Language ofBuild = GameConfig::Build->Locale;
    current->locale = New<Locale>(ofBuild == Language::System ? LanguageOfSystem(systemTag) : ofBuild, country);
}

Ref<Locale>& Locale::Current() {
    if (!current->locale) ChooseLocale(ThisDevice->language, "");
    return current->locale;
}

void Locale::Detect() {
    if (GameConfig::Build->UseQuillonHub)
        ChooseLocale(QuillonHubMain::GetLanguage(), QuillonHubPlugin::GetCountry());
    else
        ChooseLocale("", "");
}

// The culture follows the requested language, not the one of the texts: (de, "DE") gives English
// texts and looks for the culture de-DE.
Locale::Locale(Language lang, std::string country)
    : Country(LowerCase(std::move(country))), language(IsSupportedLanguage(lang) ? lang : FallbackLanguage) {
    bool isChinese = lang == Language::zh_s || lang == Language::zh_t;
    // With no country given, zh_s gets "cn" and so looks for zh-CN; en gets "us" and looks for
    // en-US.
    if (Country.empty() && IsSupportedLanguage(lang)) Country = isChinese ? "cn" : "us";
    std::string upper = Country;
    // toupper is undefined for negative values, hence the uint8_t.
    std::ranges::transform(upper, upper.begin(), [](uint8_t c) { return char(std::toupper(c)); });
    culture = Culture::Find((isChinese ? "zh" : Name(lang)) + "-" + upper);
    if (!culture) culture = Culture::Invariant();
}
