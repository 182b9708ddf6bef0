/*
 * Compares two texts by characters instead of bytes. It collects the characters they share at
 * nearby positions, weighs their number and order, and raises a high weight if the texts begin
 * alike.
 */
#include "foundation/text/jaro_winkler_distance.h"
#include "engine/render/flat/layout.h"
#include <algorithm>
#include <vector>

double JaroWinklerDistance::proximity(std::string_view first, std::string_view second) {
    constexpr double weightThreshold = 0.7;
    constexpr size_t prefixLength = 4;
    auto a = gfx::Characters(first), b = gfx::Characters(second);
    if (a.empty()) return b.empty();
    size_t longest = std::max(a.size(), b.size()), range = longest < 4 ? 0 : longest / 2 - 1;

    std::u32string inA, inB; // the characters that are in both, at most `range` apart
    std::vector<bool> taken(b.size());
    for (size_t i = 0; i < a.size(); ++i)
        for (size_t j = i > range ? i - range : 0; j < std::min(i + range + 1, b.size()); ++j)
            if (!taken[j] && a[i] == b[j]) {
                taken[j] = true;
                inA += a[i];
                break;
            }
    if (inA.empty()) return 0;
    for (size_t j = 0; j < b.size(); ++j)
        if (taken[j]) inB += b[j];
    // A swapped pair differs in two places, hence the halving below: martha and marhta have 2
    // misplaced characters, which count as 1.
    size_t misplaced = 0;
    for (size_t i = 0; i < inA.size(); ++i) misplaced += inA[i] != inB[i];

    double matches = double(inA.size());
    double weight =
        (matches / double(a.size()) + matches / double(b.size()) + (matches - double(misplaced / 2)) / matches) / 3;
    if (weight <= weightThreshold) return weight;
    size_t same = 0, most = std::min({prefixLength, a.size(), b.size()});
    while (same < most && a[same] == b[same]) ++same;
    // For martha and marhta, the weight 0.944 and 3 equal first characters give about 0.961.
    return weight + 0.1 * double(same) * (1 - weight);
}
