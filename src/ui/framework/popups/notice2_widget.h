#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_slide_v.h"

// A short notice that comes down from the upper edge, and goes again.
class Notice2Widget final : public PopupBaseSlideV {
public:
    static constexpr char Id[] = "Notice2 Widget";
    void SetNoticeString(const std::string& text); // also while it is shown

protected:
    void OnSetupViewTransform() override;
    void OnUpdateView() override;

private:
    Child<TextLabel> info{"Child/Info"};
};
