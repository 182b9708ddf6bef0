/*
 * Shows an owned and a needed amount and checks on each update whether they are out of date.
 * Numbers set by a screen stay as they are, while a followed item is compared with the player's
 * stock. A new item in the TItemView on the same object replaces either.
 */
#include "ui/framework/items/need_view.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "ui/framework/items/t_item_view.h"

COMPONENT(NeedView, Component, (label, enoughMark, shortColor))

void NeedView::Set(int nowHave, int nowNeed) {
    followedItem = {};
    Show(nowHave, nowNeed);
}

void NeedView::Set(TItem needed) {
    followedItem = needed;
    Show(needed.OwnedCount(), needed.count);
}

void NeedView::SetNeedOnly(int nowNeed) {
    Set(0, nowNeed);
    label->text = ToNumberString(need);
}

void NeedView::ShowAsFree() {
    // 0 of 0 counts as enough, so the mark appears.
    Set(0, 0);
    label->text = StringUtil::GetUIString("Price_Free");
}

void NeedView::AfterUpdate() {
    Component::AfterUpdate();
    if (ItemOfSlot() != slotItem)
        Set(ItemOfSlot());
    else if (followedItem.type != TItemType::None && followedItem.OwnedCount() != have)
        Set(followedItem);
}

TItem NeedView::ItemOfSlot() const {
    auto slot = Get<TItemView>();
    return slot ? slot->Item() : TItem();
}

void NeedView::Show(int nowHave, int nowNeed) {
    // Noting the slot's item on every change keeps AfterUpdate from overwriting numbers that a
    // screen sets after filling the slot.
    slotItem = ItemOfSlot();
    have = nowHave;
    need = nowNeed;
    std::string owned = ToNumberString(have);
    if (!IsEnough()) owned = gfx::ColorMarkup(shortColor) + owned + "[-]";
    label->text = owned + "/" + ToNumberString(need);
    if (enoughMark) enoughMark->SetActive(IsEnough());
}
