#pragma once
#include "ui/framework/widget_base.h"

// Lies over the town while the actions of a thing are offered: a touch beside them, or the back key, lets go of the thing.
class BackscreenEmpty final : public WidgetBase {
public:
    static constexpr char Id[] = "BackscreenEmpty";
    void Show() override; // as often as it is shown, it has to be hidden
    void Hide() override;
    void OnClickEmpty();
    void OnNavigateBack() { OnClickEmpty(); }

protected:
    void OnShow() override;
    bool OnHide() override;

private:
    int showCount = 0, tweenID = 0;
};
