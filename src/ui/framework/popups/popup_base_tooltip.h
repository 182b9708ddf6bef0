#pragma once
#include "ui/framework/widget_base_ex.h"

struct Curve;

// Base of the tooltips, which grow quickly, and disappear immediately.
class PopupBaseTooltip : public WidgetBaseEx {
public:
    float expandDuration = 0.2f;

protected:
    void OnSetupViewTransform() override;
    void PoseForExpand() override { viewTransform->scale = initialScale; }
    void PlayExpand() override;
    int PlayShrink() override;

    Vec3 initialScale{1, 1, 1};
    Ref<Curve> expandCurve;
};
