/*
 * Fills a list with goods and keeps one of them as the choice, together with a quantity from the
 * plus and minus buttons. Show clears the choice, a click on a cell leads to Choose, and Refresh
 * runs both to carry the choice over to new goods.
 */
#include "features/guild/goods_picker.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "ui/framework/gui_util.h"

COMPONENT(GoodsPicker, Component, (startsWithMaxCount))

void GoodsPicker::Show(const TItems& goods) {
    list->Fill(goods, [me = Ptr(this)](Ptr<SceneObject> cell, TItem good) {
        cell->Get<TItemView>()->SetItem(good);
        cell->Get<TouchEvents>()->onClick = [me, good] { me->Choose(good); };
    });
    chosen = {};
    MarkChosen();
    choice->SetActive(false);
    hint->SetActive(true);
    Call(onChange);
}

void GoodsPicker::Refresh(const TItems& goods) {
    // Has to be read before Show, which clears the choice. If 9 were chosen and plus->maxValue is
    // now 5, the count becomes 5.
    const TItem before = ChosenGood();
    Show(goods);
    auto same = std::ranges::find(goods, before.itemRef, &TItem::itemRef);
    if (before.count < 1 || same == goods.end()) return;
    Choose(*same);
    plus->UpdateValue(std::min(before.count, plus->maxValue));
}

void GoodsPicker::Choose(TItem good) {
    int most = maxCountOrAlert(good);
    if (most < 1) return;
    chosen = good;
    MarkChosen();
    hint->SetActive(false);
    choice->SetActive(true);
    slot->SetItem({good.type, good.itemRef, 0});
    minus->SetDefaultValue(/*increase=*/false, most, 1, 1);
    plus->SetDefaultValue(/*increase=*/true, most, 1, 1);
    plus->UpdateValue(startsWithMaxCount ? most : 1);
    Call(onChange);
}

void GoodsPicker::MarkChosen() {
    for (size_t i = 0; i < list->Count(); ++i) {
        auto slot = list->Cell(i)->Get<TItemView>();
        GUIUtil::SetSlotChosen(slot->Get<SpriteView>(), slot->ItemRefID == chosen.itemRef);
    }
}

TItem GoodsPicker::ChosenGood() const {
    TItem result = chosen;
    // `chosen` keeps the count from the list, so the quantity comes from the counter.
    result.count = chosen.type == TItemType::None ? 0 : count->GetCurrentValue();
    return result;
}
