#pragma once
#include "ui/framework/widget_base_ex.h"

struct Curve;

// The standard popup: its view grows and shrinks along two curves.
class PopupBaseType1 : public WidgetBaseEx {
public:
    float expandDuration = 0.45f, shrinkDuration = 0.3f;
    void ChineseOnUpdateView() { FillView(); } // refills the view; only its script is notified

protected:
    void OnSetupViewTransform() override;
    void PoseForExpand() override;
    void PlayExpand() override;
    int PlayShrink() override;

    Vec3 initialScale{1, 1, 1};
    Ref<Curve> expandCurve, shrinkCurve;
};
