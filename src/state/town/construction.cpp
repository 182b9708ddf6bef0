/*
 * Compares BuildAt with the server's clock; at that exact instant, the building time counts as
 * elapsed.
 */
#include "state/town/construction.h"
#include "core/game/server_clock.h"

bool Construction::IsWaitForBuild() const { return IsUnfinished() && BuildAt > ServerClock->Now(); }

bool Construction::IsWaitForBuildComplete() const { return IsUnfinished() && BuildAt <= ServerClock->Now(); }
