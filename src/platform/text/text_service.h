// Translates and checks what players write.
//   StartRoutine(StringUtil::FilterText(input->value, [SELF](int64_t code, std::string text) { ... }, true));
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

namespace StringUtil {
bool CanTranslate();                                                        // false: screens offer no translation
Routine GetTranslateString(std::string text, Action<std::string> callback); // translates into the player's language
std::string GetTranslateString(std::string text); // blocks the whole game until the response arrives
// Checks whether others may read the text, and passes a code to the callback. 0: they may; without isStop, bad words
// may have been replaced. ForbiddenWords: they mustn't. Any other code: the check has failed, and the text is
// unchanged. The callback is never called for spam or empty text.
Routine FilterText(std::string text, Action<int64_t, std::string> callback, bool isStop);
constexpr int64_t ForbiddenWords = 2106;  // the code for a text that others must not read
bool AlertIfForbiddenWords(int64_t code); // returns false without an alert for any other code
Routine IsSpamText(std::string text, Action<bool> callback);
}
