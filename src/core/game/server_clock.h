#pragma once
#include "engine/object/per_game.h"
#include "engine/time/local_clock.h"
#include <algorithm>

// The server's time, as last received and advanced by this device's clock. Before the first login, the device's time.
class ServerClockState final : public Obj {
public:
    DateTime Now() const { return serverTime + std::max(LocalClock::Now() - receivedAt, TimeSpan()); }
    void Set(DateTime now) {
        serverTime = now;
        receivedAt = LocalClock::Now();
    }

private:
    DateTime serverTime, receivedAt;
};
inline PerGame<ServerClockState> ServerClock;
