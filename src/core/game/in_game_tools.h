#pragma once
#include "engine/object/component.h"

// Tools that are there in every scene, on an object of their own.
class InGameTools final : public Component { // TODO the tools
};
