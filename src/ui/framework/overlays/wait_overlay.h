// For requests during which the player can't do anything else.
#pragma once
#include "engine/object/component.h"

class WidgetBase;

// Blocks all touches while a request of the screen is running. To be called once, in its OnSetupView.
void BlockTouchesWhileWaiting(Ptr<WidgetBase> screen);
