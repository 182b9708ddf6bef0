#pragma once
#include "core/locale/language.h"
#include "engine/device/culture.h"

// The language of the texts, and the country by whose habits numbers and dates are written:
//   Locale::Current()->Lang()
class Locale final : public Obj { // TODO the choice by settings, hub and device
public:
    Locale(Language lang, std::string country); // in English when there are no texts in that language
    static Ref<Locale>& Current();
    static bool IsSupportedLanguage(Language lang) { return lang == Language::en || lang == Language::zh_s; }

    Language GetLanguage() const { return language; }
    std::string Lang() const { return Name(language); } // also the folder of its texts
    Ref<::Culture> Culture() const { return culture; }

    std::string Country; // lower case; may be empty

private:
    Language language;
    Ref<::Culture> culture;
};
