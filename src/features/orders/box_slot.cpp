/*
 * Draws a box as open, closed or locked by switching between three groups of objects. The slot
 * keeps its own copy of the box, which Show and ShowLocked replace. A click passes the slot to the
 * nearest IBoxHolder among its parents, which reads that copy and decides what happens.
 */
#include "features/orders/box_slot.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/popups/handing_over.h"
#include "ui/framework/tooltips/t_item_tooltip.h"

COMPONENT(BoxSlot, Component, (), (OnClickSlot))

bool DeliveryBox::MayPlayerFill() const { return asksHelp || DataManager::Instance().IsInMyTown(); }

bool DeliveryBox::CanPlayerFillNow() const {
    return IsOpen() && MayPlayerFill() && DataManager::Instance().MyAvatar->GetStuffCount(itemRef) >= count;
}

Ref<Orvo::MaterialItem> DeliveryBox::Goods() const {
    auto goods = New<Orvo::MaterialItem>();
    goods->ItemRef = itemRef;
    goods->Count = int16_t(count);
    return goods;
}

void DeliveryBox::AskThenSupply(Action<> supply, int depth) const { AskBeforeHandingOver({Goods()}, supply, depth); }

void BoxSlot::Show(const DeliveryBox& shown) {
    box = shown;
    inactive->SetActive(false);
    active->SetActive(box.IsOpen());
    closed->SetActive(!box.IsOpen());
    if (box.IsOpen()) {
        const TItem wanted{TItemType::Stuff, box.itemRef, box.count};
        goods->SetItem(wanted);
        // A box that takes 0 goods is free. A guest at a box that doesn't ask for help sees just
        // the amount needed.
        if (!box.count)
            need->ShowAsFree();
        else if (box.MayPlayerFill())
            need->Set(wanted);
        else
            need->SetNeedOnly(box.count);
        asksHelp->SetActive(box.asksHelp);
        return;
    }
    // Without a helper, a closed box has a check mark. With one, it has the helper's portrait,
    // marked as accepted once the box is full and as waiting until then.
    isFull->SetActive(!box.helper);
    helper->object->SetActive(box.helper != 0);
    isAccepted->SetActive(box.isFull);
    waits->SetActive(!box.isFull);
    if (box.helper) helper->SetHead(box.helper, box.helpersHead);
}

void BoxSlot::ShowLocked(int32_t opensAt) {
    // The empty box has the number 0, so IsOpen() is false and nothing of an earlier box remains.
    box = {};
    active->SetActive(false);
    closed->SetActive(false);
    inactive->SetActive(true);
    level->text = StringUtil::GetLevel(opensAt);
}

void BoxSlot::OnClickSlot() {
    // If the press has shown the tooltip of the goods, its end doesn't count as a click. Only an
    // open box shows `active`, which has the tooltip.
    const bool isEndOfTooltip = box.IsOpen() && active->Get<TItemTooltip>()->HasShownTooltip();
    if (!isEndOfTooltip) object->GetInParents<IBoxHolder>()->OnClickBox(this);
}
