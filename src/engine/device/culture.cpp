/*
 * Formats dates and compares texts by the rules of a language, using ICU. Find turns a name with
 * hyphens into a Culture if ICU has a matching locale, and Invariant uses English rules under an
 * empty name. The constructor opens two collators that differ only in strength: Compare uses
 * order_, and EqualsIgnoringCase uses likeness_.
 */
#include "engine/device/culture.h"
#include <algorithm>
#include <stdexcept>
#include <unicode/dcfmtsym.h>
#include <unicode/smpdtfmt.h>
#include <unicode/ucol.h>
#include <unicode/uloc.h>

static void Check(UErrorCode code) {
    if (U_FAILURE(code)) throw std::runtime_error(u_errorName(code));
}

Ref<Culture> Culture::Find(const std::string& name) {
    UErrorCode code = U_ZERO_ERROR;
    std::unique_ptr<UEnumeration, decltype(&uenum_close)> all(
        uloc_openAvailableByType(ULOC_AVAILABLE_WITH_LEGACY_ALIASES, &code), uenum_close);
    while (const char* locale = uenum_next(all.get(), nullptr, &code)) {
        std::string found = locale;
        // ICU writes "de_DE" where the name is "de-DE". The culture keeps ICU's own spelling for
        // the later calls.
        std::ranges::replace(found, '_', '-');
        if (found == name) return New<Culture>(name, locale);
    }
    // Also reached if ICU fails to list its locales, so null doesn't prove that the name is
    // unknown.
    return nullptr;
}

Ref<Culture> Culture::Invariant() { return New<Culture>("", "en"); }

Culture::Culture(std::string name, std::string locale)
    : name(std::move(name)), locale_(std::move(locale)), order_(nullptr, ucol_close), likeness_(nullptr, ucol_close) {
    UErrorCode code = U_ZERO_ERROR;
    icu::DecimalFormatSymbols symbols(icu::Locale(locale_.c_str()), code);
    symbols.getConstSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol).toUTF8String(group);
    symbols.getConstSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol).toUTF8String(point);
    order_.reset(ucol_open(locale_.c_str(), &code));
    likeness_.reset(ucol_open(locale_.c_str(), &code));
    // One check covers the calls above, because ICU functions do nothing once `code` holds a
    // failure. It must come before likeness_ is used, which may be null after a failure.
    Check(code);
    // At this strength "a" equals "A" but still differs from "á". order_ keeps the default
    // strength, which normally tells upper from lower case.
    ucol_setStrength(likeness_.get(), UCOL_SECONDARY);
}

std::string Culture::FormatDate(DateTime t, const std::string& pattern) const {
    using Style = icu::DateFormat;
    static constexpr struct {
        char letter;
        Style::EStyle date, time;
    } usual[] = {{'d', Style::kShort, Style::kNone}, {'D', Style::kLong, Style::kNone},
        {'t', Style::kNone, Style::kShort}, {'T', Style::kNone, Style::kMedium}, {'g', Style::kShort, Style::kShort},
        {'G', Style::kShort, Style::kMedium}, {'f', Style::kLong, Style::kShort}, {'F', Style::kLong, Style::kMedium}};
    icu::Locale locale(locale_.c_str());
    std::unique_ptr<icu::DateFormat> format;
    for (auto& u : usual)
        if (pattern == std::string(1, u.letter)) format.reset(Style::createDateTimeInstance(u.date, u.time, locale));
    UErrorCode code = U_ZERO_ERROR;
    if (!format) format = std::make_unique<icu::SimpleDateFormat>(icu::UnicodeString::fromUTF8(pattern), locale, code);
    Check(code);
    format->setTimeZone(*icu::TimeZone::getGMT()); // so that the time isn't converted to another zone
    constexpr int64_t ticksPerMillisecond = 10'000;
    icu::UnicodeString text;
    std::string out;
    // ICU expects milliseconds since 1970. The integer division drops the rest: 15,000 ticks after
    // the start of 1970 become 1 millisecond.
    return format->format(double((t.ticks - DateTime::Year1970) / ticksPerMillisecond), text).toUTF8String(out);
}

static int Collate(const UCollator* collator, const std::string& a, const std::string& b) {
    UErrorCode code = U_ZERO_ERROR;
    // The result is negative, zero or positive, as a sorts before, with or after b.
    return ucol_strcollUTF8(collator, a.data(), int(a.size()), b.data(), int(b.size()), &code);
}

int Culture::Compare(const std::string& a, const std::string& b) const { return Collate(order_.get(), a, b); }

bool Culture::EqualsIgnoringCase(const std::string& a, const std::string& b) const {
    return Collate(likeness_.get(), a, b) == 0;
}
