#pragma once
#include "core/locale/language.h"
#include "engine/device/culture.h"
#include <algorithm>
#include <array>
#include <span>

// The language of the texts, and the country whose number and date formats are used:
//   Locale::Current()->Lang()
// The player's own choice comes first, then the build's setting, then the language of the hub or the device.
class Locale final : public Obj {
public:
    Locale(Language lang, std::string country); // English if there are no texts in that language
    static Ref<Locale>& Current();
    static void Detect();                                      // chooses the language again, with the hub's information
    static bool DetectLanguagePreference(std::string country); // uses the player's choice; false: there is none

    static constexpr Language FallbackLanguage = Language::en;
    static constexpr std::array SupportedLanguages{Language::en, Language::zh_s}; // the languages that have texts
    static bool IsSupportedLanguage(Language lang) { return std::ranges::count(SupportedLanguages, lang); }
    static bool IsSupportedSystemLanguage(Language lang);              // whether the device or the hub can select it
    static std::span<const Language> GetSupportedLanguagesInSetting(); // the languages that the settings offer

    Language GetLanguage() const { return language; }
    std::string Lang() const { return Name(language); } // also the name of the folder with its texts
    std::string GetQuillonHubLanguage() const { return language == Language::zh_s ? "zh-CN" : Lang(); }
    Ref<::Culture> Culture() const { return culture; }
    Ref<::Culture> GetNumberFormat() const { return culture; } // defines the separators `group` and `point`

    std::string Country; // lower case; may be empty

private:
    Language language;
    Ref<::Culture> culture;
};
