#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_slide_v.h"

// A short notice that slides down from the upper edge of the screen, and disappears after five seconds.
class Notice2Widget final : public PopupBaseSlideV {
public:
    static constexpr char Id[] = "Notice2 Widget";
    void SetNoticeString(const std::string& text); // works even while the notice is shown

protected:
    void OnSetupViewTransform() override;
    void OnUpdateView() override;

private:
    Child<TextLabel> info{"Child/Info"};
};
