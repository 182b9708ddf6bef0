/*
 * Runs the screen on which the player fills an order's boxes one by one, for either kind of order.
 * A click on a slot reaches OnClickBox, which stores the box number and opens the tooltip;
 * OnClickSupply then asks the player, and SendSupply sends the request. Between these steps only
 * the number is kept and the order is looked up again, since it can change, lock or vanish
 * meanwhile. A successful supply runs UpdateView, which offers the reward once no box is open.
 */
#include "features/orders/order_supply_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"
#include "features/orders/box_slot.h"
#include "features/quests/quest_popups.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "ui/framework/popups/handing_over.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/states/guidance/short_cut_helper.h"
#include <algorithm>

COMPONENT(OrderBoxSlot, Component, (), (OnClick))

static TItem GoodsOf(const OrderBox& box) { return {TItemType::Stuff, box.itemRef, box.count}; }

void OrderBoxSlot::Show(const OrderBox& box) {
    boxNo = box.no;
    goods->SetItem(GoodsOf(box));
    need->SetEnabled(box.isOpen); // once the box is filled, the player's stock doesn't matter
    if (box.isOpen) need->Set(GoodsOf(box));
    number->SetActive(box.isOpen);
    // `need` is disabled for a filled box, so the mark is cleared here in case the slot showed it
    // before.
    if (!box.isOpen) enough->SetActive(false);
    state->Set(box.isOpen ? StateMarks::State::Plain : StateMarks::State::Done);
}

void OrderBoxSlot::OnClick() {
    // A press that brought up the item's tooltip doesn't also choose the box.
    if (!Get<TItemTooltip>()->HasShownTooltip()) object->GetInParents<OrderSupplyWidget>()->OnClickBox(boxNo);
}

// ---- the order

static bool IsOpen(const OrderBox& box) { return box.isOpen; }

// A missing order counts as busy, so code that has passed this test can use the other functions of
// `kind`.
bool OrderSupplyWidget::IsBusy() const { return !kind.Current() || kind.Current()->IsLocked(); }

bool OrderSupplyWidget::ShouldClose() const {
    auto order = kind.Current();
    // A Filled order isn't a reason to close, because UpdateView still has to offer its reward.
    return !order || order->GetStatus().step == OrderStep::Over || order->IsExpired();
}

void OrderSupplyWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    UpdateView();
}

void OrderSupplyWidget::UpdateView() {
    tooltip->SetActive(false);
    const auto all = kind.Current()->Boxes();
    // Also true for an order without boxes.
    if (std::ranges::none_of(all, IsOpen)) return kind.OfferReward();
    for (size_t index = 0; index < boxes->Children().size(); ++index) {
        auto slot = boxes->Children()[index];
        // Slots are matched to boxes by position: with 4 boxes, slots 0 to 3 are shown and later
        // ones hidden. Boxes beyond the last slot wouldn't appear.
        slot->SetActive(index < all.size());
        if (slot->ActiveSelf()) slot->Get<OrderBoxSlot>()->Show(all[index]);
    }
    auto rewards = kind.Rewards();
    ShowOrderReward(rewards, *reward, *fame);
    title->Text = rewards.Title;
    npcView->texture = FaceOfNpc(rewards.NpcID);
    timer->StartTimer(kind.Current()->GetStatus().expireAt);
}

// ---- a box

OrderBox OrderSupplyWidget::ChosenBox() const {
    const auto all = kind.Current()->Boxes();
    auto box = std::ranges::find(all, chosenBox, &OrderBox::no);
    // If the number isn't in the order, callers get a default OrderBox, which they take for a box
    // that isn't open.
    return box == all.end() ? OrderBox() : *box;
}

void OrderSupplyWidget::OnClickBox(int16_t boxNo) {
    chosenBox = boxNo;
    // IsBusy has to be tested first, because ChosenBox dereferences the order.
    auto box = IsBusy() ? OrderBox() : ChosenBox();
    if (!box.isOpen) return;
    auto goods = GoodsOf(box);
    for (auto& slot : boxes->Children())
        if (slot->Get<OrderBoxSlot>()->BoxNo() == boxNo) tail->position.x = slot->position.x;
    tooltip->SetActive(true);
    goodsName->text = goods.Name();
    goodsText->text = StringUtil::GetUIString("TimeOrder_BoxLabel", goods.Name(), ToNumberString(box.count));
    need->Set(goods);
    pay->SetItems(kind.EarningsFor(*Row<Blueprint::Stuff>(box.itemRef), box.count));
}

void OrderSupplyWidget::OnClickTooltip() { tooltip->SetActive(false); }

void OrderSupplyWidget::OnClickSupply() {
    auto box = IsBusy() ? OrderBox() : ChosenBox();
    if (!box.isOpen) return;
    // Runs after the player has answered, when the screen may be gone, so `object` is checked. The
    // number is copied because `chosenBox` may have changed by then.
    auto supply = [SELF, no = box.no] {
        if (object) SendSupply(no);
    };
    DeliveryBox{.no = box.no, .itemRef = box.itemRef, .count = box.count}.AskThenSupply(
        supply, Get<LayerPanel>()->depth);
}

// Closes the popups that ask about the order or sell goods for it, because the order's time may have run out.
void OrderSupplyWidget::OnBeginShrink() {
    PopupBaseType1::OnBeginShrink();
    StopAskingToHandOver();
}

void OrderSupplyWidget::SendSupply(int16_t boxNo) {
    if (IsBusy()) return;
    tooltip->SetActive(false);
    kind.SendSupply(boxNo)->OnSuccess(object, [SELF] { UpdateView(); });
}

void OrderSupplyWidget::OnClickShortCut() {
    if (IsBusy()) return;
    // Read before the screen closes, while the order is known to exist.
    int32_t goods = ChosenBox().itemRef;
    OnClickClose();
    bool found = ShortCutHelper::DoShortCut(Blueprint::QuestShortCutType::Stuff, goods);
    // The arrow at the warp is the fallback if no short cut was found and the player is indoors.
    if (!found && !DataManager::Instance().IsOutdoor()) ShortCutHelper::ShowArrowAtWarp(/*dryRun=*/false);
}

void OrderSupplyWidget::OnClickClose() {
    // Ignores the click while the order is locked. If the order is gone, ShouldClose reports that
    // instead.
    if (!IsBusy()) PopupBaseType1::OnClickClose();
}
