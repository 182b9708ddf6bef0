#pragma once
#include <string>

// What developers want to know of this session, a line a fact, with the colour marks of labels.
namespace GameInfo {
std::string GetGameInfo(); // versions, addresses and bundles, then the account
std::string GetAccountInfo();
}
