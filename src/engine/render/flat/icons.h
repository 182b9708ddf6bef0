// Pictures for things that have none of their own. Each of these is an error in the log.
#pragma once
#include "engine/render/image.h"

namespace gfx {
// The drawing that the name speaks of ("Strawberry Jam": a berry), before a disc in a colour of its own.
Ref<Image> IconFor(const std::string& name);
}
