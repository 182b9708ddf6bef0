#pragma once
#include "environment.h"
#include <ctime>

// While it lasts, the device is that far east of Greenwich, or where a zone's rules hold: see tzset(3).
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
