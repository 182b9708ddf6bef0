// Handles forbidden words. They are found anywhere in a text, in upper or lower case. A null list forbids nothing.
#pragma once
#include "protocol/list.h"

namespace DataHelper {
List<std::string> LoadChatFilter(); // throws if its file is missing or damaged
bool CanUseName(std::string name, List<std::string> nameFilter);
// Returns the text without white space around it, and with a single * for each forbidden word.
std::string ApplyFilter(std::string str, List<std::string> filters);
}
