#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/popups/popup_base_slide_v.h"

// A row of cards that slides up from the bottom of the screen, which it spans. Its view has the children Back, Views/Slots
// and Close.
class CardStrip : public PopupBaseSlideV {
protected:
    void OnSetupViewTransform() override;
    void OnFrame() override;
    void OnBeginExpand() override;
    void OnBeginShrink() override;
    virtual std::vector<const char*> PartsAtLeft() const { return {}; } // more of the view, if they are there

    Child<UIReuseGrid> uiGrid{"Child/Views/Slots"};

private:
    void SpanScreen();
    float wider = 0; // than it is drawn
};
