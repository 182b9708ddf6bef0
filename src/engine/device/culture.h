#pragma once
#include "engine/object/date_time.h"
#include "engine/object/obj.h"
#include <memory>
#include <string>

struct UCollator;

// How numbers and dates are written in a language and country, and how texts are sorted.
class Culture final : public Obj {
public:
    static Ref<Culture> Find(const std::string& name); // such as "zh-CN", in exactly this form; null if unknown
    static Ref<Culture> Invariant(); // not tied to a country: has an empty name and formats like English
    Culture(std::string name, std::string locale);

    const std::string name;
    std::string group, point; // "," and "." in 1,234.5
    // `pattern` is a format such as yyyy-MM-dd HH:mm:ss, with MMMM for the month's name. A single letter stands for a
    // standard format, such as D for the long date.
    std::string FormatDate(DateTime t, const std::string& pattern) const;
    int Compare(const std::string& a, const std::string& b) const; // below 0: a comes first
    // Ignores case, and the difference between full-width and half-width letters.
    bool EqualsIgnoringCase(const std::string& a, const std::string& b) const;

private:
    using Collator = std::unique_ptr<UCollator, void (*)(UCollator*)>;
    const std::string locale_;
    Collator order_, likeness_;
};
