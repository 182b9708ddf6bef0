#pragma once
#include <string_view>

// How similar two texts are: 1 if they are equal, 0 if they have nothing in common. A common prefix counts for more.
namespace JaroWinklerDistance {
double proximity(std::string_view a, std::string_view b);
inline double distance(std::string_view a, std::string_view b) { return 1 - proximity(a, b); }
}
