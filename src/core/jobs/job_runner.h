#pragma once
#include "engine/object/component.h"

// Runs the routines of what is no component itself.
class JobRunner final : public Component {};
