// Waits for an answer during which the player can do nothing else.
#pragma once
#include "engine/object/component.h"

class WidgetBase;

// Nothing can be touched while a request of the screen is under way. Said once, in its OnSetupView.
void BlockTouchesWhileWaiting(Ptr<WidgetBase> screen);
