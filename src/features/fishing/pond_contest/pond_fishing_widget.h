#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The fishing contest of the town on screen. TODO the screen
class PondFishingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing Widget";
    enum Tab { CurrentPond, OtherPonds, AnglerGrade };
    int startTab = CurrentPond; // shown by the next redraw

    void UpdateRewardInfo() {}      // there is a reward to collect
    void UpdatePondFishingInfo() {} // the contests of other towns have come in
};
