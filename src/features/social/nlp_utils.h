// The services that translate what players write, and tell what should not be read by others. Error code 0: it has
// answered; -1: it can't be reached, and the text comes back as it was.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

namespace NLPUtils { // TODO the requests
Routine Translate(std::string source, std::string sourceLanguage, std::string targetLanguage, Action<std::string> cb);
Routine FilterText(std::string source, Action<int64_t, std::string> cb, bool isStop); // stop: refused, not censored
Routine SpamText(std::string source, Action<int64_t, float> cb);                      // with the probability
}

namespace NLPChineseUtils {
Routine CheckText(std::string source, Action<int64_t, std::string> cb);
}
