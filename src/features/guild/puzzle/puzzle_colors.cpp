/*
 * Maps colour numbers to sprites and reads a puzzle's colours from comma-separated text.
 */
#include "features/guild/puzzle/puzzle_colors.h"
#include "engine/object/parse.h"
#include "protocol/guild_puzzle.h"
#include <ranges>

namespace PuzzleColors {
std::string SpriteOf(int color) {
    constexpr const char* sprites[] = {"BlockGray", "BlockWhite", "BlockBlack", "BlockRed", "BlockGreen", "BlockBlue",
        "BlockPink", "BlockSky", "BlockYellow", "BlockJocker"};
    // Colours count from 1, so 4 picks index 3, BlockRed; 0 and 11 give an empty name.
    return color >= 1 && color <= int(std::size(sprites)) ? sprites[color - 1] : "";
}

std::vector<int> Of(const Blueprint::GuildPuzzle& puzzle) {
    std::vector<int> colors;
    for (auto entry : std::views::split(std::string_view(puzzle.Picture), ','))
        Parse(Trimmed(std::string_view(entry.begin(), entry.end())), colors.emplace_back());
    // If there are too few colours, the rest become 0, which has no sprite.
    colors.resize(size_t(puzzle.NumHor * puzzle.NumVer)); // the table row may contain more colours
    return colors;
}
}
