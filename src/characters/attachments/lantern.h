#pragma once
#include "engine/object/component.h"

class Lantern final : public Component {}; // TODO the light that the player carries at night
