#pragma once
#include <string>

namespace Rules {
// Returns true if others may read the text: it has none of the words in ChatFilter.json, whether upper or lower case.
// Checked for everything that players type: names, greetings, comments, letters, chat messages.
bool IsDecent(const std::string& typed);
// A player whose chat message had such words masked gets penalty points. Some are removed each day.
void AddPenalty(bool penalty);
int CharactersIn(const std::string& typed); // as the length limits of texts count them
}
