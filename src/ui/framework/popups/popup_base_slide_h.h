#pragma once
#include "ui/framework/widget_base_ex.h"

// A panel that slides in from the left or the right edge of the screen.
class PopupBaseSlideH : public WidgetBaseEx {
public:
    float expandDuration = 0.5f, shrinkDuration = 0.5f;
    int slideFromX = 0, slideToX = 0; // where the view is hidden, and where it is shown

protected:
    void OnSetupViewTransform() override;
    void PlayExpand() override;
    int PlayShrink() override;

private:
    float HiddenX() const;
};
