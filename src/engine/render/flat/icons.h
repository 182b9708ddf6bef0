// Creates icons for objects that have none. Each missing icon is logged as an error.
#pragma once
#include "engine/render/image.h"

namespace gfx {
// Returns a drawing that matches the name ("Strawberry Jam": a berry) on a disc, whose colour depends on the name.
Ref<Image> IconFor(const std::string& name);
}
