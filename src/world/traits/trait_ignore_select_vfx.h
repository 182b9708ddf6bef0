#pragma once
#include "engine/object/component.h"

// Excludes a renderer, such as a shadow, from being highlighted, faded or tinted with the rest of its thing.
struct TraitIgnoreSelectVFX final : Component {};
