// Texts as players read and count them. All are UTF-8.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Letters {
bool Contains(std::string_view text, std::string_view part); // in upper or lower case; an empty part is in every text
std::string Cut(std::string_view text, int mostUnits);       // of 16 bits, between whole characters

// Whether a word ends behind each character. Chinese words are told by a dictionary, as there are no gaps between them.
std::vector<bool> WordEnds(std::u32string_view text);
}
