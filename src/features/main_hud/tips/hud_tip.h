#pragma once
#include "engine/ui/element.h"
#include "ui/framework/layout/t_align.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Explains something on the HUD, until the player touches anything else. Its frame adapts to its rows. The name of its
// template must begin with "Hudtip", because that is how the UI knows that a tip is open.
class HudTip : public PopupBaseTooltip {
protected:
    void OnSetupView() override;
    void OnBeginExpand() override { layout->AlignNow(); }

    Child<TAlign> layout{"Child/layout"};

private:
    void FitFrame();
    Child<Element> frame{"Child/frame"};
};
