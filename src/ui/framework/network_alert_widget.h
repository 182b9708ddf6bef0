/*
 * Holds a single wait flag rather than a count, so one HideUIWait ends any number of ShowUIWait
 * calls.
 */
#pragma once
#include "ui/framework/widget_base.h"

class NetworkAlertWidget : public WidgetBase { // TODO its picture
public:
    static constexpr char Id[] = "Network Alert Widget";
    void ShowUIWait() { uiWidgetWait = true; }
    void HideUIWait() { uiWidgetWait = false; }

private:
    bool uiWidgetWait = false;
};
