#pragma once
#include "platform/device/local_push_helper.h"

namespace Reminders {
// Returns reminders of what is due, or will become due, in the player's town, except for the kinds that the player has
// disabled. Also returns the reminders for new players.
std::vector<LocalPushHelper::PushData> List();
}
