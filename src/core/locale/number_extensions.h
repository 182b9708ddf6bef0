// Formats numbers for the player's language: ToNumberString(1234567) is 1,234,567; ToNumberString(2.5, "N2") is 2.50.
#pragma once
#include "foundation/text/format.h"

std::string ToNumberString(int64_t n, std::string_view format = "N0");
std::string ToNumberString(double n, std::string_view format = "N0");
std::string ToNumberString(float n, std::string_view format = "N0");
template<class N>
    requires std::is_integral_v<N>
std::string ToNumberString(N n, std::string_view format = "N0") {
    return ToNumberString(int64_t(n), format);
}
