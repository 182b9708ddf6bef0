#pragma once
#include "engine/object/component.h"
#include "ui/framework/items/t_item.h"

// Opens the tooltip of an item's kind while its object is pressed. A TItemView beside it tells it the item.
class TItemTooltip final : public Component {
public:
    bool isShowShortCut = false; // the tooltip of goods leads to where they are made, and stays when the finger lifts

    void SetItem(TItemType type, int ref);
    void ShowTooltip();
    void HideTooltip();

    void Start() override;

private:
    void ShowMessage(const std::string& text);

    TItemType itemType = TItemType::None;
    int itemRef = 0;
};
