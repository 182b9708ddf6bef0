#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/popups/popup_base_slide_v.h"

// A row of cards that slides up from the lower edge of the screen, and is as wide as the screen. Its view has the
// children Back, Views/Slots and Close.
class CardStrip : public PopupBaseSlideV {
protected:
    void OnSetupViewTransform() override;
    void OnFrame() override;
    void OnBeginExpand() override;
    void OnBeginShrink() override;
    // Paths of other parts of the view that belong at the left edge. A part may be missing.
    virtual std::vector<const char*> PartsAtLeft() const { return {}; }

    Child<UIReuseGrid> uiGrid{"Child/Views/Slots"};

private:
    void SpanScreen();
    float extraWidth = 0; // how much wider the screen is than the standard one
};
