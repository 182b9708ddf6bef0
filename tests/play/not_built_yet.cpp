// What a town asks for by itself, and nobody has built yet. Any other NotBuilt fails a play, unless the play takes it
// with TakeNotBuilt. Whoever builds one of these removes its line.
#include "play/play_test.h"

bool IsKnownAsNotBuilt(const std::string& what) {
    static const char* const beginnings[] = {
        "Avatar Locator Widget",
        "picking up ",
        "the screen EventBanner Widget",
        "the screen Fishing Rod Widget",
        "the screen Quest Widget",
    };
    return std::ranges::any_of(beginnings, [&](const char* beginning) { return what.starts_with(beginning); });
}
