#pragma once
#include "engine/object/component.h"

// On the root of the beauty shop's room, which has skies of its own.
class IndoorBeautyShop final : public Component {}; // TODO its chair
