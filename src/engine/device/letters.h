// Texts as players read and count them. All are UTF-8.
#pragma once
#include <string>
#include <string_view>

namespace Letters {
bool Contains(std::string_view text, std::string_view part); // in upper or lower case; an empty part is in every text
std::string Cut(std::string_view text, int mostUnits);       // of 16 bits, between whole characters
}
