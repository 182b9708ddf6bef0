#include "engine/time/local_clock.h"
#include "engine/object/per_game.h"
#include "engine/time/time.h"
#include <chrono>
#include <ctime>

namespace {
struct SetClock final : Obj {
    DateTime atStart; // when Time::unscaled was 0
};

PerGame<SetClock> setClock;
}

static DateTime TimeOfDevice() {
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
    return {DateTime::Year1970 +
            std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count()};
}

static TimeSpan SinceBoot() { // also counts while the device is asleep
    timespec passed{};
    clock_gettime(CLOCK_BOOTTIME, &passed);
    return {passed.tv_sec * Seconds(1).ticks + passed.tv_nsec / 100};
}

void LocalClock::Set(DateTime now) { setClock->atStart = now + Seconds(-Time::unscaled); }

DateTime LocalClock::Now() {
    if (setClock) return setClock->atStart + Seconds(Time::unscaled);
    // Changing the device's clock while the game is running must neither stop its timers nor make crops ripen.
    static const DateTime bootedAt = TimeOfDevice() - SinceBoot();
    return bootedAt + SinceBoot();
}

TimeSpan LocalClock::UtcOffset() {
    time_t now = time(nullptr);
    tm local{};
    localtime_r(&now, &local);
    return Seconds(double(local.tm_gmtoff));
}
