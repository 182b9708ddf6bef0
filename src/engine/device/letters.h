// Works on the characters and words of a text, as players see them. A std::string is UTF-8.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Letters {
bool ContainsIgnoringCase(std::string_view text, std::string_view part); // an empty `part` is found in any text
std::string Truncate(std::string_view text, int mostUnits); // mostUnits: UTF-16 units; never splits a character

// Returns for each character whether a word ends after it. Chinese has no spaces, so a dictionary finds its words.
std::vector<bool> WordEnds(std::u32string_view text);
}
