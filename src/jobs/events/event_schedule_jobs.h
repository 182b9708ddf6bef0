// Updates the player's events when one ends or a new day begins, and applies changes of the attendance calendars.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine InstallEventNotifications(); // sets a timer for the next event that ends; it calls the next function
void UpdateEventDataAndUI();         // call it after a change of any event's records

// These also update IsNew for all events.
Routine ApplyAttendanceChanges(List<Ref<Orvo::AttendanceBasicChangeBase>> changes);
Routine ApplyAttendanceEventChanges(List<Ref<Orvo::AttendanceEventChangeBase>> changes);
Routine ApplyAttendanceComebackEventChanges(List<Ref<Orvo::AttendanceComebackEventChangeBase>> changes);
Routine ApplyAttendanceStarterChanges(List<Ref<Orvo::AttendanceStarterChangeBase>> changes);
}
