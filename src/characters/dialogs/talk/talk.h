#pragma once
#include "engine/object/component.h"

// On all that can take part in a dialog, while it is enabled.
class Talk : public Component {}; // TODO its scripts and triggers
