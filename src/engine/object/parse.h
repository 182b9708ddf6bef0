// Reads values from the text of data files, preferences and the game's constants, regardless of the device's language.
// Whitespace around a value is ignored. If the text isn't valid, returns false and leaves the value unchanged.
//   int32_t count; if (Parse(" 42 ", count)) ...
#pragma once
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"
#include <concepts>

template<class N>
    requires std::integral<N> || std::floating_point<N>
bool Parse(std::string_view text, N& number);      // such as 42, -7, 1.5e3
bool Parse(std::string_view text, bool& truth);    // such as true, False
bool Parse(std::string_view text, DateTime& time); // such as 2024-02-29, 2024/2/29 18:30, 2024-02-29T18:30:05.25

std::string_view Trimmed(std::string_view text); // removes leading and trailing whitespace
std::string LowerCase(std::string text);         // converts only the letters A to Z; for comparisons
