#pragma once
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include "ui/framework/widget_base.h"

// Lies behind the popups of one depth: it dims what is below them, and takes the touches that miss them. They share it, so
// it stays until the last has gone. Popups ask for it with UseBackscreen.
class Backscreen final : public WidgetBase {
public:
    static constexpr char Id[] = "Backscreen"; // of the one that a UI state shows

    // A popup that does not dim lets touches through, unless something is to be done with them.
    void ShowFor(Ptr<LayerPanel> widgetPanel, Action<> onTouch, bool dimBackground);
    void HideFor(Ptr<LayerPanel> widgetPanel);                       // nothing when it is not shown for this one
    void ShowAlone(int depth, Action<> onTouch, bool dimBackground); // for no popup
    void HideAlone() { HideFor(panel); }
    void OnClick();

protected:
    void OnShow() override;
    bool OnHide() override;

private:
    struct User {
        Ptr<LayerPanel> panel;
        Action<> onTouch;
        bool dims;
    };
    void Apply();

    Child<LayerPanel> panel{""};
    Child<SpriteView> backscreen{"Sprite"};
    Child<TouchBox> touchBox{"Sprite"};
    std::vector<User> users; // the last one gets the touches
    int tweenID = 0;
};
