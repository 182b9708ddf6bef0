#pragma once
#include "engine/object/component.h"

// Takes pictures of the screen, for name cards and snapshots.
class ScreenCapture final : public Component {}; // TODO taking them, and the folder that keeps them
