#pragma once
#include "engine/object/date_time.h"
#include <map>
#include <string>

// All that the service remembers: records as their bytes, each under the name of its type and a number.
struct Store {
    using Key = std::pair<std::string, int64_t>; // {"Orvo.TownBag", its owner}
    std::map<Key, std::string> records;
    TimeSpan ahead; // of the service's clock

    void Load(const std::string& file); // none: a first start
    void Save(const std::string& file) const;
};
