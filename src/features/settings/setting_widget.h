#pragma once
#include "ui/framework/widget_base.h"

// The player's settings.
class SettingWidget final : public WidgetBase { // TODO the settings
public:
    static constexpr char Id[] = "Setting Widget";
    void UpdateExternalAccountButton() {}
    void WaitPanelStop() {}  // the hub has answered
    void UpdatePushView() {} // the player may have changed what the device allows
};
