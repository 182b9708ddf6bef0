#pragma once
#include <string>

// Facts about this session for developers, one per line, with colour tags for labels.
namespace GameInfo {
std::string GetGameInfo(); // versions, addresses and bundles, then the account
std::string GetAccountInfo();
}
