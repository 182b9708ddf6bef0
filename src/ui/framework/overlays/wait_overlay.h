// Blocks all touches while one of a screen's requests is pending.
#pragma once
#include "engine/object/component.h"

class WidgetBase;

// Call this once, in the screen's OnSetupView.
void BlockTouchesWhileWaiting(Ptr<WidgetBase> screen);
