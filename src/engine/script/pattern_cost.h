// A search with a script's pattern can't be interrupted, so its cost is estimated beforehand.
#pragma once
#include <string_view>

// Returns roughly the most comparisons that any text of this size can need. mayBeAnchored: a ^ at the beginning means
// that the pattern is only tried at the start of the text.
double PatternCost(std::string_view pattern, size_t textSize, bool mayBeAnchored = true);
