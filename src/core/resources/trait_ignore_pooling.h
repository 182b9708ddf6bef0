#pragma once
#include "engine/object/component.h"

// Marks objects that are destroyed instead of being kept for the next one who needs such an object.
class TraitIgnorePooling final : public Component {};
