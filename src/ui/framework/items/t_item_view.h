#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item.h"

// Shows any item by its icon, name, count and grade, as in the piece ItemSlot; a TItemTooltip beside it tells more.
// Whichever of its widgets is missing is left out.
//   slot->SetItem({TItemType::Stuff, row->ID, 12});
class TItemView : public Component {
public:
    Ptr<TextureView> uiTexture;        // none: the one beside it
    Ptr<TextLabel> nameLabel, uiCount; // a count below 2 is not shown
    Ptr<SpriteView> uiGrade;
    bool showsGrade = false; // else the screen switches `uiGrade` on itself
    float iconSize = 82;

    TItemType ItemType = TItemType::None;
    int ItemRefID = 0;
    int ItemCount = 0;
    TItem Item() const { return {ItemType, ItemRefID, ItemCount}; }

    void SetItem(TItem item);
    void SetItem(TItemType itemType, int itemRefID, int count) { SetItem({itemType, itemRefID, count}); }
    // The first of these that there is, with specialties before frames; with none, the item that it has.
    using Reward = Ref<Orvo::RewardItem>;
    void SetItem(int Coin, int Crystal, int Heart, Reward Stuff, Reward Equipment, Reward Furniture, Reward Artifact,
        Reward Ticket, Reward HeadImageFrame, Reward Specialty);

private:
    void ShowIcon();
    void ShowGrade();
};
