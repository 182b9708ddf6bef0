#pragma once
#include "engine/object/date_time.h"
#include "engine/object/obj.h"
#include <map>

struct PlayerLocalData final : Obj {              // TODO writing it to the device, and the rest
    std::map<int64_t, DateTime> Notice_Mail_Data; // opened notices, with their end
};
