#pragma once
#include <cstdlib>
#include <ctime>
#include <string>

// While it lasts, the device is that far east of Greenwich.
class TimeZone {
public:
    explicit TimeZone(int hours) { Use("EAST" + std::to_string(-hours)); }
    ~TimeZone() { Use(before); }

private:
    static void Use(const std::string& zone) {
        zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), /*overwrite=*/1);
        tzset();
    }
    const std::string before = getenv("TZ") ? getenv("TZ") : "";
};
