#pragma once
#include "platform/device/local_push_helper.h"

namespace Reminders {
// Returns what becomes due in the player's town, or is due already, except for the kinds that they have disabled.
std::vector<LocalPushHelper::PushData> List();
}
