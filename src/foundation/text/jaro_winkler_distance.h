#pragma once
#include <string_view>

// How alike two texts are: 1 when they are the same, 0 when they share nothing. A common beginning counts for more.
namespace JaroWinklerDistance {
double proximity(std::string_view a, std::string_view b);
inline double distance(std::string_view a, std::string_view b) { return 1 - proximity(a, b); }
}
