#pragma once
#include "engine/object/component.h"
#include "engine/object/template.h"
#include "ui/framework/items/t_item.h"

class TItemView;

// A row of mixed rewards or costs, as in the piece RewardRow: a slot for each item.
//   rewards->SetItems(TItems().Add(TItem::Coins(mail->Coin)).Add(TItemType::Stuff, mail->Stuff));
class TItemGrid final : public Component {
public:
    Ref<Template> slotTemplate; // with a TItemView; none: items for which there is no slot are left out
    float maxWidth = 0;         // a longer row is made smaller as a whole; 0: never
    float maxHeight = 0;        // breaks it into as many lines as show its items largest; 0: as the layout says
    TItems items;

    void SetItems(TItems all);
    void AddItem(TItemType type, int itemRef, int count) { items.push_back({type, itemRef, count}); }
    void AddItem(TItemType type, Ref<Orvo::RewardItem> item) { items.Add(type, item); }
    void UpdateView();                         // shows `items`; slots that are left over are switched off
    std::vector<Ptr<TItemView>> Views() const; // of the items, in their order

private:
    float Shrunk(size_t perLine) const;
    void BreakLines();
    void Arrange();
};
