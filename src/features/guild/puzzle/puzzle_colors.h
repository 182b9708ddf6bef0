// The colours of the guilds' puzzles, by their numbers. A block has the colour of its own row's number.
#pragma once
#include "protocol/names.h"
#include <string>
#include <vector>

namespace PuzzleColors {
constexpr int Joker = 10;                                  // fits everywhere
std::string SpriteOf(int color);                           // empty when there is no such colour
std::vector<int> Of(const Blueprint::GuildPuzzle& puzzle); // of its cells, line by line
}
