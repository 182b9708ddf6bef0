// The colours of the guild puzzles, by ID. The ID of a block's row is also the ID of its colour.
#pragma once
#include "protocol/names.h"
#include <string>
#include <vector>

namespace PuzzleColors {
constexpr int Joker = 10;                                  // fits every cell
std::string SpriteOf(int color);                           // empty if there is no such colour
std::vector<int> Of(const Blueprint::GuildPuzzle& puzzle); // the colours of the puzzle's cells, row by row
}
