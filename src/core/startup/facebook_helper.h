#pragma once
#include <cstdint>

// The social network's login, which this client does not offer.
namespace FacebookHelper {
inline int64_t GetUserId() { return 0; }
}
