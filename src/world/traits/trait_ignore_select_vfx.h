#pragma once
#include "engine/object/component.h"

// On a renderer that isn't highlighted, faded or tinted with the rest of its thing, such as a shadow.
struct TraitIgnoreSelectVFX final : Component {};
