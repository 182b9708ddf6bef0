// Blocks all touches while a request of a screen is running.
#pragma once
#include "engine/object/component.h"

class WidgetBase;

// Call this once, in the screen's OnSetupView.
void BlockTouchesWhileWaiting(Ptr<WidgetBase> screen);
