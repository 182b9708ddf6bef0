#pragma once
#include "ui/framework/widget_base_ex.h"

// A popup that fades in while its view grows.
class PopupBaseType0 : public WidgetBaseEx {
public:
    Vec3 shrinkScale{0.5f, 0.5f, 0.5f}, expandScale{1, 1, 1};
    float shrinkDuration = 0.3f, expandDuration = 0.3f;

protected:
    void OnSetupViewTransform() override { PoseForExpand(); }
    void PoseForExpand() override;
    void PlayExpand() override;
    int PlayShrink() override;
};
