// Jobs that tell the player what went wrong, or what is worth a word.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

class Record;
namespace Jobs {
Routine WarningMessage(std::string message, Ref<Record> debugHint); // the name of a result, and its answer
Routine ErrorMessage(std::string message, Action<> closeHandler);
Routine InfoMessage(std::string message, Action<> closeHandler);
Routine SpeakMessage(std::string messageID); // by the dialogue scripts
}
