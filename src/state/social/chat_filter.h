// Words that may not be used. They are found anywhere in a text, in upper or lower case; an absent list forbids none.
#pragma once
#include "protocol/list.h"

namespace DataHelper {
List<std::string> LoadChatFilter(); // throws when its file is missing or damaged
bool CanUseName(std::string name, List<std::string> nameFilter);
// The text without the white space around it, and with a single * for each such word.
std::string ApplyFilter(std::string str, List<std::string> filters);
}
