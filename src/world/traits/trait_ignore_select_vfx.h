#pragma once
#include "engine/object/component.h"

// Beside a renderer that is neither highlighted, faded nor tinted with the rest of its thing, as a shadow.
struct TraitIgnoreSelectVFX final : Component {};
