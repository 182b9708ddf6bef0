#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

// Shows the icon, name, count and grade of any item. Any of these widgets can be missing. A TItemTooltip on the same
// object shows more about the item. Its template is the ItemSlot piece in assets/templates.
//   slot->SetItem({TItemType::Stuff, row->ID, 12});
class TItemView : public Component {
public:
    Ptr<TextureView> uiTexture;        // null: the one on this object
    Ptr<TextLabel> nameLabel, uiCount; // a count below 2 isn't shown
    Ptr<SpriteView> uiGrade;
    bool showsGrade = false; // false: hides `uiGrade`
    float iconSize = 82;

    TItemType ItemType = TItemType::None;
    int ItemRefID = 0;
    int ItemCount = 0;
    TItem Item() const { return {ItemType, ItemRefID, ItemCount}; }

    void SetItem(TItem item);
    void SetItem(TItemType itemType, int itemRefID, int count) { SetItem({itemType, itemRefID, count}); }
    // Shows the first of these items that isn't empty, Specialty before HeadImageFrame. If all are empty, keeps the
    // current item.
    using Reward = Ref<Orvo::RewardItem>;
    void SetItem(int Coin, int Crystal, int Heart, Reward Stuff, Reward Equipment, Reward Furniture, Reward Artifact,
        Reward Ticket, Reward HeadImageFrame, Reward Specialty);

private:
    void ShowIcon();
    void ShowGrade();
};
