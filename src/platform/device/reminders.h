#pragma once
#include "platform/device/local_push_helper.h"

namespace Reminders {
// What will fall due in the player's town, as far as he wants to hear of it. Some of it may be past already.
std::vector<LocalPushHelper::PushData> List();
}
