// When the player's events end and begin anew. TODO the timer (InstallEventNotifications), and the attendance jobs
#pragma once

namespace Jobs {
void UpdateEventDataAndUI(); // after a change of any event's records
}
