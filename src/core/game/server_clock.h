#pragma once
#include "engine/object/per_game.h"
#include "engine/time/local_clock.h"
#include <algorithm>

// The server's time: the last one received, advanced by this device's clock. Before the first login, the device's time.
class ServerClockState final : public Obj {
public:
    DateTime Now() const { return told + std::max(LocalClock::Now() - toldAt, TimeSpan()); }
    void Set(DateTime now) {
        told = now;
        toldAt = LocalClock::Now();
    }

private:
    DateTime told, toldAt;
};
inline PerGame<ServerClockState> ServerClock;
