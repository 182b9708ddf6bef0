// Jobs that show messages to the player: warnings, errors and information.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

class Record;
namespace Jobs {
// `message`: the name of a result. `debugHint`: the response with this result, for the log.
Routine WarningMessage(std::string message, Ref<Record> debugHint);
Routine ErrorMessage(std::string message, Action<> closeHandler);
Routine InfoMessage(std::string message, Action<> closeHandler);
Routine SpeakMessage(std::string messageID); // runs the dialogue script that waits for this message
}
