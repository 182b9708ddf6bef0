#pragma once
#include "ui/framework/widget_base_ex.h"

struct Curve;

// A panel that slides up from below the screen.
class PopupBaseSlideV : public WidgetBaseEx {
public:
    float expandDuration = 0.95f, shrinkDuration = 0.7f;

protected:
    void OnSetupViewTransform() override;
    void PoseForExpand() override { PlaceAtPart(0); }
    void PlayExpand() override;
    int PlayShrink() override;

    float heightRange = 0; // distance that the view slides; negative: it comes in from above
    Ref<Curve> expandCurve, shrinkCurve;

private:
    void PlaceAtPart(float part);
};
