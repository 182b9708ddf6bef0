// Sets of clothes or furniture. Their rows list the pieces as Item1 to Item12.
#pragma once
#include <cstdint>
#include <vector>

namespace Rules {
template<class Set> std::vector<int32_t> PiecesOf(const Set& set) {
    std::vector<int32_t> pieces{set.Item1, set.Item2, set.Item3, set.Item4, set.Item5, set.Item6, set.Item7, set.Item8,
        set.Item9, set.Item10, set.Item11, set.Item12};
    std::erase(pieces, 0);
    return pieces;
}
}
