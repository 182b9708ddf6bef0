// The colours of the guild puzzles. A block's table row and its colour have the same ID.
#pragma once
#include "protocol/names.h"
#include <string>
#include <vector>

namespace PuzzleColors {
constexpr int Joker = 10;                                  // fits every cell
std::string SpriteOf(int color);                           // empty if there is no such colour
std::vector<int> Of(const Blueprint::GuildPuzzle& puzzle); // the colours of the puzzle's cells, row by row
}
