#pragma once
#include "environment.h"
#include <ctime>

// As long as this object exists, the device is `hours` east of Greenwich, or in the zone that `rules` describe: see
// tzset(3).
class TimeZone {
public:
    explicit TimeZone(int hours) : TimeZone("EAST" + std::to_string(-hours)) {}
    explicit TimeZone(const std::string& rules) {
        variable.emplace("TZ", rules);
        tzset();
    }
    ~TimeZone() {
        variable.reset();
        tzset();
    }

private:
    std::optional<EnvironmentVariable> variable;
};
