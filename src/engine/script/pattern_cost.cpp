#include "engine/script/pattern_cost.h"
#include <algorithm>

// Returns the length of the pattern's first item, which matches one character: a, %d or [a-z%]]
static size_t ItemSize(std::string_view pattern) {
    size_t at = pattern[0] == '%' ? 1 : 0;
    if (pattern[0] == '[') {
        at = pattern.starts_with("[^") ? 2 : 1;
        do at += at < pattern.size() && pattern[at] == '%' ? 2 : 1; // the first character may be a ] itself
        while (at < pattern.size() && pattern[at] != ']');
    }
    return std::min(at + 1, pattern.size());
}

double PatternCost(std::string_view pattern, size_t textSize, bool mayBeAnchored) {
    // A repeat, such as a*, is tried with every length, but all repeats together can't be longer than the text. That
    // makes (size + repeats) choose (repeats) ways.
    double ways = 1, cost = 0;
    int repeats = 0;
    auto repeat = [&] {
        ++repeats;
        ways *= double(textSize + size_t(repeats)) / repeats;
    };
    if (mayBeAnchored && pattern.starts_with('^'))
        pattern.remove_prefix(1);
    else
        repeat(); // the pattern is tried at every position
    while (!pattern.empty()) {
        bool isCapture = pattern[0] == '(' || pattern[0] == ')';
        bool isBalance = pattern.starts_with("%b"), isFrontier = pattern.starts_with("%f") && pattern.size() > 2;
        bool isCopy = pattern.size() > 1 && pattern[0] == '%' && pattern[1] >= '0' && pattern[1] <= '9';
        size_t size = isBalance ? 4 : isFrontier ? 2 + ItemSize(pattern.substr(2)) : ItemSize(pattern);
        pattern.remove_prefix(std::min(size, pattern.size()));
        char suffix = isCapture || isBalance || isFrontier || isCopy || pattern.empty() ? 0 : pattern[0];
        if (suffix == '*' || suffix == '+' || suffix == '-' || suffix == '?') {
            pattern.remove_prefix(1);
            bool isLast = pattern.find_first_not_of(')') == pattern.npos; // nothing after it can fail
            if (suffix == '?')
                ways *= 2;
            else if (!isLast)
                repeat();
        }
        cost += ways * double(isBalance || isCopy ? textSize : size);
    }
    return cost;
}
