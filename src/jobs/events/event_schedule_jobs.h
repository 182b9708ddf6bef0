// Updates the player's events when one ends or a new day begins, and applies changes to the attendance calendars.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine InstallEventNotifications(); // calls UpdateEventDataAndUI when an event ends or a new day begins
void UpdateEventDataAndUI();         // call this after changing any event's records

// These also update IsNew for all events.
Routine ApplyAttendanceChanges(List<Ref<Orvo::AttendanceBasicChangeBase>> changes);
Routine ApplyAttendanceEventChanges(List<Ref<Orvo::AttendanceEventChangeBase>> changes);
Routine ApplyAttendanceComebackEventChanges(List<Ref<Orvo::AttendanceComebackEventChangeBase>> changes);
Routine ApplyAttendanceStarterChanges(List<Ref<Orvo::AttendanceStarterChangeBase>> changes);
}
