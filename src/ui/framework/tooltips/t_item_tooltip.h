#pragma once
#include "engine/object/component.h"
#include "engine/routine/running.h"
#include "ui/framework/items/t_item.h"

// Opens the tooltip of an item's kind while its object is pressed. A TItemView beside it tells it the item.
class TItemTooltip final : public Component {
public:
    bool isShowShortCut = false; // the tooltip of goods leads to where they are made, and stays when the finger lifts
    bool isBrief = false;        // only the name, and the points of furniture
    float delay = 0;             // for which the finger must rest first: on a cell that a tap chooses
    bool isOnButton = false;     // a tap here is one on the button around it

    void SetItem(TItemType type, int ref);
    void ShowTooltip();
    void HideTooltip();
    // Under the last touch, of which a click is then no more than the end.
    bool HasExplained() const { return hasExplained; }

    void Start() override;

private:
    void OnPress();
    void OnLeave();
    Routine ShowSoon();
    void ShowBriefly();
    void ShowMessage(const std::string& text);

    TItemType itemType = TItemType::None;
    int itemRef = 0;
    Ptr<Running> resting;
    bool hasExplained = false;
};
