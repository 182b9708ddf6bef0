/*
 * Builds and draws the list from which the player chooses goods to offer. Fill makes a record for
 * each kind of goods, the grid hands the records to SellbyNpcSlot cells, and a tap calls the
 * handler kept in the record. MarkChosen therefore changes the records, not the cells, and has the
 * grid redraw them.
 */
#include "features/shops/road_shop/sellby_npc_slot.h"
#include "engine/object/component_type.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/tooltips/t_item_tooltip.h"

COMPONENT(SellbyNpcSlot, UIReuseScrollViewCell, (), (OnClick))

void SellbyNpcSlot::UpdateData(Ref<IReuseCellData> cellData) {
    roadShopCellData = As<RoadShopCellData>(cellData);
    if (!roadShopCellData) return;
    const TItem goods{TItemType::Stuff, roadShopCellData->Data->StuffRef->ID};
    itemTexture->texture = goods.Icon();
    itemCount->text = std::to_string(roadShopCellData->Data->UnlockCount());
    GUIUtil::SetSlotChosen(slot, roadShopCellData->isChosen);
    slot->Get<TItemTooltip>()->SetItem(goods.type, goods.itemRef);
}

void SellbyNpcSlot::OnClick() {
    if (!slot->Get<TItemTooltip>()->HasShownTooltip()) Call(roadShopCellData->OnClick, Ptr(this));
}

void GoodsToOffer::Fill(Ptr<UIReuseGrid> grid, bool ofSilo, RoadShopCellData::Handler onClick, int buyersLevel) {
    auto me = DataManager::Instance().MyAvatar;
    grid->ClearItem();
    // The null check must come first, as the other conditions read StuffRef. The level limit is
    // inclusive: a buyer of level 20 is offered goods of level 20 but not 21.
    for (auto& [id, item] : (ofSilo ? me->Seed : me->Stuff)->Items)
        if (item->StuffRef && item->StuffRef->Price > 0 && item->StuffRef->LevLimit <= buyersLevel &&
            item->UnlockCount() > 0)
            grid->AddItem(New<RoadShopCellData>(item, onClick));
    grid->UpdateAll();
    grid->ResetPosition();
}

void GoodsToOffer::MarkChosen(Ptr<UIReuseGrid> grid, int stuffRef) {
    // Every record is rewritten, which also clears the previous mark. Callers pass 0 if nothing is
    // chosen.
    grid->ForEachItem<RoadShopCellData>([=](auto cell) { cell->isChosen = cell->Data->StuffRef->ID == stuffRef; });
    grid->UpdateAll();
}

void GoodsToOffer::ShowHintIfEmpty(Ptr<SceneObject> hint, Ptr<UIReuseGrid> grid, bool ofSilo) {
    hint->SetActive(grid->Items().empty());
    auto text = hint->Find("Text")->Get<TLocalizedString>();
    text->stringID = ofSilo ? "Storage_EmptySilo" : "Storage_EmptyBarn";
    text->UpdateString();
}
