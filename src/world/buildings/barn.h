// What barn and silo show by themselves.
#pragma once
#include "engine/object/component.h"

class Barn final : public Component {}; // TODO a bird, while its owner has what it takes to enlarge it
class Silo final : public Component {}; // TODO likewise
