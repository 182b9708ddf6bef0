#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Shows the seconds until the lemur game begins, and then closes.
class LemurGameCountdownWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "LemurGame Countdown Widget";
    void OnClick(); // makes the camera look at the lemur

protected:
    void OnUpdateState() override;

private:
    Child<TextLabel> time{"DRT/time/label"};
};
