// Jobs that tell the player what went wrong.
#pragma once
#include "engine/routine/routine.h"
#include <string>

class Record;
namespace Jobs {
Routine WarningMessage(std::string result, Ref<Record> answer); // the alert that belongs to a result name
}
