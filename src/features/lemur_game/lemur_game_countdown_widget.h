#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// The seconds until the lemur game begins. It closes by itself.
class LemurGameCountdownWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "LemurGame Countdown Widget";
    void OnClick(); // looks at the lemur

protected:
    void OnUpdateState() override;

private:
    Child<TextLabel> time{"DRT/time/label"};
};
