// Numbers as the player reads them: ToNumberString(1234567) is 1,234,567; ToNumberString(2.5, "N2") is 2.50.
#pragma once
#include "foundation/format.h"

template<class N>
requires std::is_arithmetic_v<N> std::string ToNumberString(N n, std::string_view format = "N0") {
    if constexpr (std::is_integral_v<N>)
        return FormatNumber(int64_t(n), format);
    else
        return FormatNumber(n, format);
}
