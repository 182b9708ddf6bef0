#pragma once
#include <array>
#include <cstdint>

// Knuth's subtractive random number generator. A seed gives the same numbers in every client, so that players in the
// same town see the same things, although the server doesn't send them. Its results must therefore never change.
class SubtractiveRandom {
public:
    explicit SubtractiveRandom(int32_t seed);
    int32_t Next(int32_t bound); // 0 to bound - 1; `bound` must be at least 1

private:
    static constexpr int Size = 55;
    std::array<int32_t, Size + 1> table = {}; // index 0 is unused
    int next = 0;
    int partner = 31;
};
