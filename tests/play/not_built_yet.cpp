// What a town asks for by itself, and nobody has built yet. Any other NotBuilt fails a play, unless the play takes it
// with TakeNotBuilt. Whoever builds one of these removes its line.
#include "play/play_test.h"

bool IsKnownAsNotBuilt(const std::string& what) {
    static const std::vector<const char*> beginnings; // nothing now
    return std::ranges::any_of(beginnings, [&](const char* beginning) { return what.starts_with(beginning); });
}
