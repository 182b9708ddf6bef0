/*
 * Turns the text of an enum's value list into a table of numbers and names, then searches that
 * table in either direction. Of builds the table, and Name and Find read it.
 */
#include "engine/object/enum_type.h"
#include <algorithm>
#include <charconv>
#include <cstring>

std::string EnumType::Name(int32_t n) const {
    // If the values count up from 0, the number is also the index and no search is needed. Other
    // numbers, such as 5 in a list of three, go to the loop.
    if (n >= 0 && uint32_t(n) < count && values[n].number == n) return values[n].name;
    for (uint32_t i = 0; i < count; ++i)
        if (values[i].number == n) return values[i].name;
    return std::to_string(n);
}

const int32_t* EnumType::Find(std::string_view s) const {
    for (uint32_t i = 0; i < count; ++i)
        if (s == values[i].name) return &values[i].number;
    return nullptr;
}

static std::string_view Trim(std::string_view s) {
    while (s.starts_with(' ')) s.remove_prefix(1);
    while (s.ends_with(' ')) s.remove_suffix(1);
    return s;
}

EnumType EnumType::Of(const char* name, const char* list) { // the values are kept until the program ends
    std::string_view rest = list;
    auto count = uint32_t(std::count(rest.begin(), rest.end(), ',') + 1);
    auto* values = new EnumValue[count];
    int32_t next = 0;
    for (uint32_t i = 0; i < count; ++i) {
        size_t comma = rest.find(',');
        auto entry = rest.substr(0, comma);
        rest = comma == rest.npos ? "" : rest.substr(comma + 1);
        if (size_t equals = entry.find('='); equals != entry.npos) {
            auto number = Trim(entry.substr(equals + 1));
            std::from_chars(number.data(), number.data() + number.size(), next);
            entry = entry.substr(0, equals);
        }
        entry = Trim(entry);
        // The counter continues from an explicit number, as in C++: "A, B = 4, C" gives 0, 4 and
        // 5. The name is copied because `entry` has no terminating zero of its own.
        values[i] = {next++, strndup(entry.data(), entry.size())};
    }
    return {name, values, count};
}
