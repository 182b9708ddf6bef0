// What shines at night.
#pragma once
#include "engine/object/component.h"

class VFXLight : public Component {}; // TODO lamps that follow the time of day
class VFXGlow : public Component {};  // TODO windows that do
