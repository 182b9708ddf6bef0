// A search with a script's pattern can't be interrupted, so its cost is estimated beforehand.
#pragma once
#include <string_view>

// Returns a rough upper bound for the number of comparisons in a text of this size. mayBeAnchored: a leading ^ anchors
// the pattern to the start of the text.
double PatternCost(std::string_view pattern, size_t textSize, bool mayBeAnchored = true);
