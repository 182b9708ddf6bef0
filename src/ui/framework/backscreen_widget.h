#pragma once
#include "foundation/go_action.h"
#include "ui/framework/widget_base.h"

class LayerPanel;

// The screen behind a popup that dims the rest, or closes the popup on a touch.
class BackscreenWidget : public WidgetBase { // TODO dimming, touches, its depth
public:
    Ref<GOAction<>> onTouch;
    bool dimBackground = false;
    Ptr<LayerPanel> widgetPanel;
};
