/*
 * Fills a table of 55 numbers from the seed, then makes each result by subtracting one entry from
 * another and storing the difference back, so a result depends on the number of earlier calls.
 */
#include "foundation/math/subtractive_random.h"
#include <algorithm>

// Subtracts as unsigned, because signed overflow is undefined.
static int32_t WrappingMinus(int32_t a, int32_t b) { return int32_t(uint32_t(a) - uint32_t(b)); }

static int32_t ModularMinus(int32_t a, int32_t b) {
    int32_t difference = WrappingMinus(a, b);
    return difference < 0 ? difference + INT32_MAX : difference;
}

SubtractiveRandom::SubtractiveRandom(int32_t seed) {
    constexpr int32_t goldenRatioDigits = 161803398;
    constexpr int stride = 21;
    constexpr int warmUpRounds = 4;
    int32_t previous = WrappingMinus(goldenRatioDigits, seed < 0 ? WrappingMinus(0, seed) : seed);
    int32_t current = 1;
    table[Size] = previous;
    // 21 and 55 have no common factor, so the indices 21, 42, 8 and so on reach each of 1 to 54
    // once.
    for (int i = 1; i < Size; ++i) {
        int32_t& entry = table[stride * i % Size];
        entry = current;
        current = ModularMinus(previous, current);
        previous = entry;
    }
    for (int round = 0; round < warmUpRounds; ++round)
        for (int i = 1; i <= Size; ++i) table[i] = ModularMinus(table[i], table[1 + (i + 30) % Size]);
}

int32_t SubtractiveRandom::Next(int32_t bound) {
    next = next % Size + 1;
    partner = partner % Size + 1;
    table[next] = ModularMinus(table[next], table[partner]);
    double sample = table[next] * (1.0 / INT32_MAX);
    // With a bound of 10, a sample of 0.37 gives 3; a sample of 1 gives 10, which is clamped to 9.
    return std::clamp(int32_t(bound * sample), 0, bound - 1); // after a wrap-around the sample can be 1
}
