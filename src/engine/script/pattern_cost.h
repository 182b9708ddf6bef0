// A search with a script's pattern cannot be interrupted, so what it may cost is told beforehand.
#pragma once
#include <string_view>

// About the most comparisons that any text of this size can need. mayBeAnchored: a first ^ binds it to the text's start.
double PatternCost(std::string_view pattern, size_t textSize, bool mayBeAnchored = true);
