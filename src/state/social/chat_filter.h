// Handles forbidden words. They are found anywhere in a string, and case doesn't matter. A null list forbids nothing.
#pragma once
#include "protocol/list.h"

namespace DataHelper {
List<std::string> LoadChatFilter(); // throws if its file is missing or damaged
bool CanUseName(std::string name, List<std::string> nameFilter);
// Returns the trimmed text, with each forbidden word replaced by a single *.
std::string ApplyFilter(std::string str, List<std::string> filters);
}
