#pragma once
#include "engine/object/date_time.h"
#include "engine/object/obj.h"
#include <memory>
#include <string>

struct UCollator;

// How the people of a language and country write numbers and dates, and how they sort.
class Culture final : public Obj {
public:
    static Ref<Culture> Find(const std::string& name); // exactly so: "zh-CN", "en-US"; null when there is none
    static Ref<Culture> Invariant();                   // of no country: has no name, and writes as in English
    Culture(std::string name, std::string locale);

    const std::string name;
    std::string group, point; // 1 group 234 point 5
    // yyyy-MM-dd HH:mm:ss, MMMM for the month's name; or one letter for a usual form, such as D for the long date
    std::string FormatDate(DateTime t, const std::string& pattern) const;
    int Compare(const std::string& a, const std::string& b) const; // below 0: a comes first
    // Upper and lower case count as the same, and so do wide and narrow letters.
    bool Same(const std::string& a, const std::string& b) const;

private:
    using Collator = std::unique_ptr<UCollator, void (*)(UCollator*)>;
    const std::string locale_;
    Collator order_, likeness_;
};
