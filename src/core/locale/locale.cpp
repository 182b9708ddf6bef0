#include "core/locale/locale.h"
#include "engine/object/parse.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <cctype>

namespace {
struct CurrentLocale final : Obj {
    Ref<Locale> locale = New<Locale>(Language::en, "");
};

PerGame<CurrentLocale> current;
}

Ref<Locale>& Locale::Current() { return current->locale; }

Locale::Locale(Language lang, std::string country)
    : Country(LowerCase(std::move(country))), language(IsSupportedLanguage(lang) ? lang : Language::en) {
    bool isChinese = lang == Language::zh_s || lang == Language::zh_t;
    if (Country.empty() && IsSupportedLanguage(lang)) Country = isChinese ? "cn" : "us";
    std::string upper = Country;
    std::ranges::transform(upper, upper.begin(), [](uint8_t c) { return char(std::toupper(c)); });
    culture = Culture::Find((isChinese ? "zh" : Name(lang)) + "-" + upper);
    if (!culture) culture = Culture::Invariant();
}
