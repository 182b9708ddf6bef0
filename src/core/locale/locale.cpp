#include "core/locale/locale.h"
#include "engine/device/device_info.h"
#include "engine/object/parse.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "state/data_manager.h"
#include "state/game_config.h"
#include "state/player_local_data.h"
#include <cctype>

// Players of other languages choose theirs in the settings, or the build does.
static constexpr std::array systemLanguages{Language::en, Language::nl, Language::fr, Language::de, Language::id,
    Language::it, Language::pl, Language::pt, Language::ru, Language::es, Language::tr};

bool Locale::IsSupportedSystemLanguage(Language lang) { return std::ranges::count(systemLanguages, lang); }

std::span<const Language> Locale::GetSupportedLanguagesInSetting() { return systemLanguages; }

// The player's choice, or the build's. One that has no texts becomes the build's, and shows in English.
static Ref<Locale> FindChosen(const std::string& country) {
    Language lang;
    if (Parse(DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_Locale, ""), lang)) {
        if (!Locale::IsSupportedLanguage(lang)) GameConfig::Build->Locale = lang;
        return New<Locale>(lang, country);
    }
    lang = GameConfig::Build->Locale;
    return lang == Language::System ? nullptr : New<Locale>(lang, country);
}

// By a tag such as en-US.
static Ref<Locale> OfSystem(std::string tag, const std::string& country) {
    tag = LowerCase(std::move(tag));
    auto lang = std::ranges::find_if(systemLanguages, [&](Language l) { return tag.starts_with(Name(l)); });
    return New<Locale>(lang == systemLanguages.end() ? Language::en : *lang, country);
}

namespace {
struct CurrentLocale final : Obj {
    Ref<Locale> locale = FindChosen("");

    CurrentLocale() {
        if (!locale) locale = OfSystem(ThisDevice->language, "");
    }
};

PerGame<CurrentLocale> current;
}

Ref<Locale>& Locale::Current() { return current->locale; }

void Locale::Detect() {
    bool hub = GameConfig::Build->UseQuillonHub;
    std::string country = hub ? QuillonHubPlugin::GetCountry() : "";
    auto chosen = FindChosen(country);
    Current() = chosen ? chosen : OfSystem(hub ? QuillonHubMain::GetLanguage() : "", country);
}

Locale::Locale(Language lang, std::string country)
    : Country(LowerCase(std::move(country))), language(IsSupportedLanguage(lang) ? lang : Language::en) {
    bool isChinese = lang == Language::zh_s || lang == Language::zh_t;
    if (Country.empty() && IsSupportedLanguage(lang)) Country = isChinese ? "cn" : "us";
    std::string upper = Country;
    std::ranges::transform(upper, upper.begin(), [](uint8_t c) { return char(std::toupper(c)); });
    culture = Culture::Find((isChinese ? "zh" : Name(lang)) + "-" + upper);
    if (!culture) culture = Culture::Invariant();
}
