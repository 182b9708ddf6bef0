#pragma once
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include "ui/framework/widget_base.h"

// A backscreen is behind all popups of one depth. It dims everything behind them and catches the touches that miss
// them. It stays until the last of these popups has closed. Popups request it with UseBackscreen.
class Backscreen final : public WidgetBase {
public:
    static constexpr char Id[] = "Backscreen"; // the ID of the backscreen that UI states show

    // Shows the backscreen behind this panel. It catches touches if `dimBackground` is set or there is an `onTouch`.
    void ShowFor(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground);
    void HideFor(Ptr<LayerPanel> widgetPanel);                       // does nothing if it isn't shown for this panel
    void ShowAlone(int depth, Action<> onTouch, bool dimBackground); // shows the backscreen without a popup
    void HideAlone() { HideFor(panel); }
    void OnClick();

protected:
    void OnShow() override;
    bool OnHide() override;

private:
    struct Popup {
        Ptr<LayerPanel> panel;
        Action<> onTouch;
        bool dims;
    };
    void Apply();

    Child<LayerPanel> panel{""};
    Child<SpriteView> backscreen{"Sprite"};
    Child<TouchBox> touchBox{"Sprite"};
    std::vector<Popup> popups; // the last one gets the touches
    int tweenID = 0;
};
