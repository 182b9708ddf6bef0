/*
 * Picks what simulated players say, avoiding the last five lines picked from any list, and puts
 * names into answers.
 */
#include "services/rules/people/chat_lines.h"
#include "engine/object/per_game.h"
#include "services/rules/people/presence.h"
#include <algorithm>
#include <deque>
#include <vector>

namespace {
struct LatelySaid final : Obj {
    std::deque<const char*> lines;
};
PerGame<LatelySaid> lately;
}

const char* ChatLines::PickLine(std::span<const char* const> lines, std::mt19937& dice) {
    // Each list needs more lines than this, or there might be nothing left to pick. The shortest,
    // hostLines, has eight, so at least three remain.
    constexpr size_t few = 5;
    std::vector<const char*> others;
    for (auto line : lines)
        if (!std::ranges::count(lately->lines, line)) others.push_back(line);
    lately->lines.push_back(Rules::PickOne(others, dice));
    if (lately->lines.size() > few) lately->lines.pop_front();
    return lately->lines.back();
}

std::string ChatLines::InsertName(std::string line, const std::string& name) {
    if (size_t at = line.find("{0}"); at != line.npos) line.replace(at, 3, name);
    return line;
}
