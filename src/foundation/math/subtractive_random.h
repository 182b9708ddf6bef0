#pragma once
#include <array>
#include <cstdint>

// Knuth's subtractive generator. One seed gives the same numbers on every device, and in every client of the game:
// players of one town see the same thing without the server's telling them. So not a digit of it may change.
class SubtractiveRandom {
public:
    explicit SubtractiveRandom(int32_t seed);
    int32_t Next(int32_t bound); // from 0, and below the bound, which is at least 1

private:
    static constexpr int Size = 55;
    std::array<int32_t, Size + 1> table = {}; // counted from 1
    int next = 0;
    int partner = 31;
};
