// Requests about the clothes shop and the furniture shop.
#pragma once
#include "foundation/log/not_built.h"
#include <cstdint>

namespace NetworkHelper { // TODO the requests
inline void SendShopItemUpdate(int32_t shopNo) { NotBuilt("SendShopItemUpdate " + std::to_string(shopNo)); }
}
