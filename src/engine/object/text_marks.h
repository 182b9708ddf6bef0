// Marks in text, which colour or underline a part of it. gfx::Layout reads them, and its comment lists them.
#pragma once
#include <string>

size_t MarkupLength(std::string_view text); // the length of the mark at the beginning, such as [4D3100]; 0: no mark

// Marks don't work in text that players type: "[-]" stays three characters, even when it is inserted into another text.
// So each bracket that would begin a mark is replaced with a special character, which is printed as a bracket.
inline constexpr char32_t EscapedBracket = 0xE05B;
std::string EscapeMarkup(std::string_view typed);
std::string UnescapeMarkup(std::string_view escaped); // returns what was typed
