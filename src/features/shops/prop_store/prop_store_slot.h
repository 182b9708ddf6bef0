#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item_view.h"

// Shows either a piece of a set, with how many the player has and needs, or a whole decoration that is for sale.
class PropStoreSlot final : public Component {
public:
    void Show(Ref<Blueprint::ThemeShopExchange> offer, int place, bool isSelected);
    int32_t ItemRefId() const; // the ID of the piece or the decoration
    void OnClickSlot();
    void OnClickExchange();

private:
    Ref<Blueprint::ThemeShopExchange> exchange;
    int index = 0;
    Child<TItemView> item{"Child/Item"};
    Child<SlideBar> gauge{"Child/Gauge"};
    Child<TextLabel> rate{"Child/Gauge/Rate"}, stored{"Child/Storage/Label"};
    Child<SceneObject> focus{"Child/Focus"}, exchangeButton{"Child/Exchange"}, storage{"Child/Storage"};
};
