#pragma once
#include "engine/object/component.h"
#include "engine/routine/running.h"
#include "ui/framework/items/t_item.h"

// Shows the right tooltip for an item while the player is pressing its object. A TItemView on that object sets the
// item.
class TItemTooltip final : public Component {
public:
    // Goods get a button that leads to where they are made, and the tooltip stays after the press.
    bool isShowShortCut = false;
    bool isBrief = false; // only shows the name and, for furniture, its points
    // How many seconds the player must press before the tooltip appears. Use this for cells that a tap selects.
    float delay = 0;
    bool isOnButton = false; // a tap here counts as a tap on the parent button

    void SetItem(TItemType type, int ref);
    void ShowTooltip();
    void HideTooltip();
    // True if the last touch has shown the tooltip. The click that ends this touch should then do nothing else.
    bool HasShownTooltip() const { return hasShownTooltip; }

    void Start() override;

private:
    void OnPress();
    void OnLeave();
    Routine ShowAfterDelay();
    void ShowBriefTooltip();
    void ShowMessage(const std::string& text);

    TItemType itemType = TItemType::None;
    int itemRef = 0;
    Ptr<Running> delayedShow;
    bool hasShownTooltip = false;
};
