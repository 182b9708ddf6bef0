#pragma once
#include <string>

namespace Rules {
// Whether others may read it: it has none of the words of ChatFilter.json, in upper or lower case. Asked for whatever
// players type: names, greetings, comments, letters, lines of chat.
bool IsDecent(const std::string& typed);
int CharactersIn(const std::string& typed); // as the limits of texts count them
}
