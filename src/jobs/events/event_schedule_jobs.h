// When the player's events end and begin anew, and the calendars in which he collects day after day.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine InstallEventNotifications(); // arms one timer for the next end of an event; it runs what follows
void UpdateEventDataAndUI();         // after a change of any event's records

// Afterwards all events work out their marks again.
Routine ApplyAttendanceChanges(List<Ref<Orvo::AttendanceBasicChangeBase>> changes);
Routine ApplyAttendanceEventChanges(List<Ref<Orvo::AttendanceEventChangeBase>> changes);
Routine ApplyAttendanceComebackEventChanges(List<Ref<Orvo::AttendanceComebackEventChangeBase>> changes);
Routine ApplyAttendanceStarterChanges(List<Ref<Orvo::AttendanceStarterChangeBase>> changes);
}
