#pragma once
#include "ui/framework/widget_base.h"

// Covers the town while the selected object's actions are shown. A touch outside them or the back key deselects the
// object.
class BackscreenEmpty final : public WidgetBase {
public:
    static constexpr char Id[] = "BackscreenEmpty";
    void Show() override; // each Show needs a Hide
    void Hide() override;
    void OnClickEmpty();
    void OnNavigateBack() { OnClickEmpty(); }

protected:
    void OnShow() override;
    bool OnHide() override;

private:
    int showCount = 0, tweenID = 0;
};
