#pragma once
#include "engine/object/component.h"
#include "engine/object/template.h"
#include "ui/framework/items/t_item.h"

class TItemView;

// A row of mixed rewards or costs, with a slot for each item. Its template is the RewardRow piece in assets/templates.
//   rewards->SetItems(TItems().Add(TItem::Coins(mail->Coin)).Add(TItemType::Stuff, mail->Stuff));
class TItemGrid final : public Component {
public:
    // The template of a slot, which has a TItemView. If null, no slots are added, and items without a slot aren't
    // shown.
    Ref<Template> slotTemplate;
    float maxWidth = 0;  // a longer row is scaled down as a whole; 0: never
    float maxHeight = 0; // breaks the row into lines so that the items are as large as possible; 0: the layout decides
    TItems items;

    void SetItems(TItems all);
    void AddItem(TItemType type, int itemRef, int count) { items.push_back({type, itemRef, count}); }
    void AddItem(TItemType type, Ref<Orvo::RewardItem> item) { items.Add(type, item); }
    void UpdateView();                         // shows `items` and deactivates unused slots
    std::vector<Ptr<TItemView>> Views() const; // in the order of `items`

private:
    float FittingScale(size_t perLine) const;
    void BreakLines();
    void Arrange();
};
