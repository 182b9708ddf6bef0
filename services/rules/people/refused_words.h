#pragma once
#include <string>

namespace Rules {
// Returns true if others may read the text: it contains none of the words in ChatFilter.json, ignoring case. Checked
// for everything that players type: names, greetings, comments, letters, chat messages.
bool IsDecent(const std::string& typed);
// Adds penalty points if bad words in the player's chat message were masked. Some points are removed each day.
void AddPenaltyIf(bool penalty);
int CountTextCharacters(const std::string& typed); // in UTF-16 units, like the length limits
}
