#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The day's missions.
class MissionCenterWidget final : public PopupBaseType1 { // TODO the screen
public:
    static constexpr char Id[] = "Mission Center Widget";
    void SetupView() {}
};
