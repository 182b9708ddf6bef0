// The goods that a boat or a raft leaves with, for analytics.
#pragma once
#include "protocol/names.h"

namespace NetworkHelper {
struct Cargo {
    List<Ref<Orvo::MaterialItem>> supplied, helped; // what the owner has supplied, and what the helpers have supplied

    static Cargo Empty();
    void Load(int32_t itemRef, int16_t count, int64_t helper); // `helper` 0: nobody has helped
};
}
