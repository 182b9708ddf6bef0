#pragma once
#include "platform/device/local_push_helper.h"

namespace Reminders {
// Returns what becomes due in the player's town, except for the kinds that they have disabled. Some of it may already
// be past.
std::vector<LocalPushHelper::PushData> List();
}
