#pragma once
#include "engine/object/per_game.h"
#include <random>

// The game's random numbers.
namespace Random {
struct Generator final : Obj {
    std::mt19937 bits{std::random_device()()};
};
inline PerGame<Generator> generator;

inline int Range(int from, int to) { // `to` is excluded; returns `from` if the range is empty
    return from >= to ? from : std::uniform_int_distribution(from, to - 1)(generator->bits);
}
inline float Range(float from, float to) {
    return from >= to ? from : std::uniform_real_distribution(from, to)(generator->bits);
}
}
