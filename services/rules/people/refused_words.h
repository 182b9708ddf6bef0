#pragma once
#include <string>

namespace Rules {
// Whether others may read it: it has none of the words of ChatFilter.json, in upper or lower case. Asked for whatever
// players type: names, greetings, comments, letters, lines of chat.
bool IsDecent(const std::string& typed);
// Who has had such words masked in his line of chat loses credit, and gets some back each day.
void Charge(bool penalty);
int CharactersIn(const std::string& typed); // as the limits of texts count them
}
