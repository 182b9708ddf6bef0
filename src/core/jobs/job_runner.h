#pragma once
#include "engine/object/component.h"

// Runs routines for objects that aren't components.
class JobRunner final : public Component {};
