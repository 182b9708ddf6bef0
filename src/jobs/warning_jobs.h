// Jobs that tell the player what went wrong, or what is worth a word.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

class Record;
namespace Jobs {
Routine WarningMessage(std::string result, Ref<Record> answer); // the alert that belongs to the name of a result
Routine ErrorMessage(std::string message, Action<> closeHandler);
Routine InfoMessage(std::string message, Action<> closeHandler);
Routine SpeakMessage(std::string messageID); // by the dialogue scripts
}
