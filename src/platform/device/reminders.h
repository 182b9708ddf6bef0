#pragma once
#include "platform/device/local_push_helper.h"

namespace Reminders {
// Returns reminders of what is due, or will become due, in the player's town. Leaves out the kinds that the player has
// disabled.
std::vector<LocalPushHelper::PushData> List();
}
