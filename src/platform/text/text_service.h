// What players write, on its way to others.
//   StartRoutine(StringUtil::FilterText(input->value, [SELF](int64_t code, std::string text) { ... }, true));
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

namespace StringUtil {
bool CanTranslate();                                                        // false: screens offer no translation
Routine GetTranslateString(std::string text, Action<std::string> callback); // into the player's language
std::string GetTranslateString(std::string text); // holds up the whole game until the answer is there
// Code 0: the text may be read, with stars for bad words. With isStop any other code refuses it. Spam is never heard of.
Routine FilterText(std::string text, Action<int64_t, std::string> callback, bool isStop);
constexpr int64_t ForbiddenWords = 2106;  // its code for a text that others must not read
bool AlertOfForbiddenWords(int64_t code); // false, and no alert: the code is another
Routine IsSpamText(std::string text, Action<bool> callback);
}
