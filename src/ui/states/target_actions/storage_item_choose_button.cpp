/*
 * Shows goods that an action uses, with either the stored quantity or a price, and lets the player
 * drag them out. The setup methods choose between the two views, and ShowState later keeps to that
 * choice while it hides the quantity behind a lock. A press shows the tooltip and holds the drag
 * back; OnDrag releases it once the finger pulls the goods out of their row.
 */
#include "ui/states/target_actions/storage_item_choose_button.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "ui/framework/dragging/t_drag_drop_item.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/working/work_state_base.h"

COMPONENT(StorageItemChooseButton, ActionButtonBase, (), (OnClick, OnDrag, OnStorageItemPress, OnStorageItemRelease))

int32_t StorageItemChooseButton::StoredCount(int32_t stuffRefID, Blueprint::StuffType stuffType) {
    auto me = DataManager::Instance().MyAvatar;
    // Barn goods are counted in Stuff, and goods of every other type in Seed.
    return (stuffType == Blueprint::StuffType::Barn ? me->Stuff : me->Seed)->FindItemByRefID(stuffRefID);
}

void StorageItemChooseButton::SetupStuffItem(Ref<Blueprint::Stuff> stuffRef) {
    SetupQty1(stuffRef, StoredCount(stuffRef->ID, stuffRef->Type));
}

void StorageItemChooseButton::SetupQty1(Ref<Blueprint::Stuff> stuffRef, int32_t qty) {
    stuffRefId = stuffRef->ID;
    // Has to precede UpdateState, whose ShowState reads from the price view whether the quantity
    // may be shown.
    ShowIcon(stuffRef->Name, /*withPrice=*/false);
    UpdateQty1Value(qty);
    UpdateState();
}

void StorageItemChooseButton::UpdateQty1InProgress(int32_t stuffRefID, Blueprint::StuffType stuffType) {
    auto& ui = UIManager::Instance();
    // Null outside multi-target selection, and also when the current state isn't a work state;
    // then only the stored count is shown.
    auto work = ui.IsMultiTargetSelectionMode() ? As<WorkStateBase>(ui.GetUIStateBase()) : nullptr;
    int32_t pending = work ? work->GetAssetBasket()->GetItemCount(stuffRefID) : 0;
    // The basket's count is added with its sign: 5 stored and -2 in the basket show 3.
    UpdateQty1Value(StoredCount(stuffRefID, stuffType) + pending);
}

void StorageItemChooseButton::UpdatePriceView(const std::string& textureName, int32_t coinValue) {
    ShowIcon(textureName, /*withPrice=*/true);
    coins->Set(TItem::Coins(coinValue));
}

void StorageItemChooseButton::ShowIcon(const std::string& textureName, bool withPrice) {
    SetupDrag();
    qty1->SetActive(!withPrice);
    price->SetActive(withPrice);
    icon->texture = ResourceHelper::GetItemIconTextureByName(textureName);
}

void StorageItemChooseButton::UpdateQty1Value(int32_t qty) {
    constexpr int Red = 0xFF7060, DarkRed = 0x821E1E, White = 0xFFFFFF, Brown = 0x694F3B;
    mine->text = std::to_string(qty);
    // The warning colours begin at 0, so a single item left is still white.
    mine->color = Color::Of(qty < 1 ? Red : White);
    mine->effectColor = Color::Of(qty < 1 ? DarkRed : Brown);
}

void StorageItemChooseButton::ShowState() {
    // The lock stands for a missing level only. Other reasons for being inactive show in the gray
    // icon and the frame.
    locked->SetActive(IsLockedFor(ActionInactiveReason::NotEnoughLevel));
    qty1->SetActive(!locked->ActiveSelf() && !price->ActiveSelf());
}

// ---- touches

void StorageItemChooseButton::CopyActionOf(Ptr<SceneObject> source) {
    ActionButtonBase::CopyActionOf(source);
    auto original = source->Get<StorageItemChooseButton>();
    // The base class copies only the action; what this class adds has to be carried over to the
    // copy here.
    target = original->target;
    stuffRefId = original->stuffRefId;
    icon->texture = original->icon->texture;
}

void StorageItemChooseButton::OnClick() { OnTap(); }

void StorageItemChooseButton::OnStorageItemPress() {
    auto& widgets = WidgetManager::Instance();
    widgets.Hide(TooltipMessage::Id);
    // An ID of 0 means that no goods were set; UpdatePriceView alone doesn't set them, so such a
    // button shows no tooltip.
    if (stuffRefId != 0 && !UIManager::Instance().IsCinematicMode())
        widgets.Show<TooltipActionButton>()->UpdateView(object, stuffRefId);
    drag->SetEnabled(false); // disabled until OnDrag knows which way the finger moves
}

void StorageItemChooseButton::OnStorageItemRelease() { WidgetManager::Instance().Hide(TooltipActionButton::Id); }

void StorageItemChooseButton::OnDrag(Vec2) {
    // An enabled drag has already begun and must not be started twice. A movement that doesn't
    // pull the button out leaves dragging disabled.
    if (!CanBeDragged() || drag->Enabled() || !IsPulledOut(object, Pull::Down)) return;
    drag->SetEnabled(true);
    // Started by hand, because dragging was disabled when the finger went down.
    drag->StartDragging();
}
