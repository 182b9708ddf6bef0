#pragma once
#include "engine/object/component.h"

// Marks objects that are destroyed when they are no longer needed, instead of being kept in a pool.
class TraitIgnorePooling final : public Component {};
