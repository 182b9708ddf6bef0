#include "engine/time/local_clock.h"
#include "engine/object/per_game.h"
#include "engine/time/time.h"
#include <chrono>
#include <ctime>

namespace {
struct SetClock final : Obj {
    DateTime atStart; // of the frames
};

PerGame<SetClock> setClock;
}

static constexpr int64_t ticksAt1970 = 621'355'968'000'000'000;

static DateTime TimeOfDevice() {
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
    return {ticksAt1970 + std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count()};
}

static TimeSpan SinceBoot() { // also counts while the device sleeps
    timespec passed{};
    clock_gettime(CLOCK_BOOTTIME, &passed);
    return {passed.tv_sec * Seconds(1).ticks + passed.tv_nsec / 100};
}

void LocalClock::Set(DateTime now) { setClock->atStart = now + Seconds(-Time::unscaled); }

DateTime LocalClock::Now() {
    if (setClock) return setClock->atStart + Seconds(Time::unscaled);
    // Whoever sets the device's clock while the game runs neither stops its timers nor makes crops ripen.
    static const DateTime bootedAt = TimeOfDevice() - SinceBoot();
    return bootedAt + SinceBoot();
}

static TimeSpan OffsetAt(time_t at) {
    tm local{};
    localtime_r(&at, &local);
    return Seconds(double(local.tm_gmtoff));
}

TimeSpan LocalClock::UtcOffset() { return OffsetAt(time(nullptr)); }

TimeSpan LocalClock::UtcOffset(DateTime at) { return OffsetAt((at.ticks - ticksAt1970) / Seconds(1).ticks); }
