// Requests that collect the rewards of attendance calendars, for single days and for complete calendars. The rewards
// fly from `from`, a point in the UI.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"
#include <cstdint>

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendAttendanceBasicAttend(int16_t month, int16_t dayNo, Vec2 from);
// Collects a missed day, for crystals.
Ref<NetMessageContext> SendAttendanceBasicExtraAttend(int16_t month, int16_t dayNo, Vec2 from);

Ref<NetMessageContext> SendAttendanceEventAttend(Vec2 from, int eventId, int16_t dayNo);
Ref<NetMessageContext> SendAttendanceEventReward(Vec2 from, int eventId);
Ref<NetMessageContext> SendAttendanceComebackEventAttend(Vec2 from, int eventId, int16_t dayNo);
Ref<NetMessageContext> SendAttendanceComebackEventReward(Vec2 from, int eventId);
Ref<NetMessageContext> SendAttendanceStarterAttend(Vec2 from, int eventId, int16_t dayNo);
Ref<NetMessageContext> SendAttendanceStarterReward(Vec2 from, int eventId);
}
