// The days of the player's calendars, and the reward for all days of one. `from`: a point of the UI, from which the rewards
// fly.
#pragma once
#include "engine/math/vec2.h"
#include <cstdint>

namespace NetworkHelper {
void SendAttendanceBasicAttend(int16_t month, int16_t dayNo, Vec2 from);
void SendAttendanceBasicExtraAttend(int16_t month, int16_t dayNo, Vec2 from); // a missed day, for crystals

void SendAttendanceEventAttend(Vec2 from, int eventId, int16_t dayNo);
void SendAttendanceEventReward(Vec2 from, int eventId);
void SendAttendanceComebackEventAttend(Vec2 from, int eventId, int16_t dayNo);
void SendAttendanceComebackEventReward(Vec2 from, int eventId);
void SendAttendanceStarterAttend(Vec2 from, int eventId, int16_t dayNo);
void SendAttendanceStarterReward(Vec2 from, int eventId);
}
