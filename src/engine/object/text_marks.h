// Marks colour a part of a text, or underline it: gfx::Layout tells which there are, and reads them.
#pragma once
#include <string>

size_t MarkLength(std::string_view text); // of the mark with which it begins, as [4D3100]; 0 when there is none

// What a player has typed has no marks: "[-]" in it is three letters, also when it is put into another text. So that nobody
// has to think of it, the bracket that would begin a mark becomes a character of its own, which is printed as a bracket.
inline constexpr char32_t DisarmedBracket = 0xE05B;
std::string DisarmMarks(std::string_view typed);
std::string RearmMarks(std::string_view disarmed); // gives what was typed
