/*
 * Runs the popup in which a player views the dragon boats, picks one of their boxes, and fills it
 * or asks for help with it. ShowMenu keeps the box in `selected` and its boat in `curTabIndex`;
 * the menu's handlers read both later, so ShowMenu has to come before them. Each request first
 * takes the lock in LockStorage->Boat, and the wait panel is bound to that lock's stream. A second
 * popup lists the rewards by level.
 */
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "core/audio/sound_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/layer_panel.h"
#include "features/orders/box_filling.h"
#include "features/orders/dragon_boat/dragon_boat.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "net/net_message_context.h"
#include "protocol/boat.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/orders/boat_requests.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/orders/boat_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(DragonBoatWidget, PopupBaseType1, (dragonBoatList),
    (OnClickActionMenuClose, OnClickActionRaft, OnClickActionHelp, OnClickShortCut, OnClickReward))
COMPONENT(DragonBoatRewardListWidget, PopupBaseType1)

void DragonBoatWidget::OnSetupView() { waitPanel->Bind(LockStorage->Boat->Lock.AsStream()); }

void DragonBoatWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    HideActionMenu();
    // Has to come before the next line, which passes isMove as true: boats that are shown by this
    // update then appear in place instead of sailing in.
    InitDragonBoat();
    SetDragonBoatView(/*isMove=*/true);
}

// ---- the boats

Ptr<DragonBoat> DragonBoatWidget::FindBoat(int32_t boatRef) const {
    // Boat numbers start at 1 and the list at 0. With three boats, 1 gives element 0 and 3 gives
    // element 2, while 0 and 4 give null.
    return boatRef < 1 || boatRef > int32_t(dragonBoatList.size()) ? nullptr : dragonBoatList[size_t(boatRef) - 1];
}

void DragonBoatWidget::InitDragonBoat() {
    for (auto& entry : dragonBoatList) entry->PlaceWithoutSailing();
}

void DragonBoatWidget::SetDragonBoatView(bool isMove) {
    for (auto& entry : dragonBoatList) SetDragonBoatView(isMove, entry->dragonBoatIndex);
}

// Closes the menu of the selected box, and the sale of goods for it, if the box doesn't wait for these goods any more.
void DragonBoatWidget::CloseOffersForFilledBox() {
    auto boat = At(DataManager::Instance().Boats, curTabIndex);
    auto box = boat ? FindBy(boat->BoxList, &Orvo::BoatBox::BoxNo, selected.no) : nullptr;
    // A box number alone doesn't prove that the box still wants these goods, so the goods are
    // compared too. A boat or box that can't be found counts as filled.
    if (box && BoatData::IsOpen(*box) && box->ItemRef == selected.itemRef) return;
    HideActionMenu();
    WidgetManager::Instance().Hide(CrystalPaymentWidget::Id);
}

void DragonBoatWidget::SetDragonBoatView(bool isMove, int32_t boatRef) {
    // Comes before the tests on `boatRef`, because the selected box can belong to another boat
    // than the one that is updated.
    CloseOffersForFilledBox();
    auto entry = FindBoat(boatRef);
    if (entry && !entry->IsMoveEffect()) entry->UpdateDragonBoatView(isMove);
}

void DragonBoatWidget::MoveOutBoatForSend(int32_t boatRef) {
    if (auto entry = FindBoat(boatRef)) entry->MoveOutViewForSend();
}

void DragonBoatWidget::BuildBoat(int32_t boatRef) {
    auto boats = LockStorage->Boat;
    // If the lock is taken, the click is dropped, not queued.
    if (!boats->TryLock()) return;
    NetworkHelper::SendBoatAdd(boatRef)->Unlock(boats)->OnSuccess(object, [SELF, boatRef] {
        // Boats before the new one keep their view. For boatRef 3, boat 3 is updated with isMove
        // true, and boats 4 and up with false.
        for (auto& entry : dragonBoatList)
            if (entry->dragonBoatIndex >= boatRef) entry->UpdateDragonBoatView(entry->dragonBoatIndex == boatRef);
    });
}

// ---- a box

void DragonBoatWidget::ShowMenu(Ptr<BoxSlot> slot, int32_t boatRef) {
    selected = slot->Box();
    curTabIndex = boatRef;
    const bool isOwner = DataManager::Instance().IsInMyTown();
    const auto goods = Row<Blueprint::Stuff>(selected.itemRef);
    TItems pay;
    // Coins are added only in another player's town, experience in both cases. For 4 goods with
    // BoatHelpCoin 10 and BoatExp 3, a helper sees 40 coins and 12 experience, and the owner just
    // the 12 experience.
    if (!isOwner) pay.Add(TItem::Coins(goods->BoatHelpCoin * selected.count));
    pay.Add({TItemType::Exp, 0, goods->BoatExp * selected.count});
    auto boat = At(DataManager::Instance().Boats, boatRef);
    // One box that is waiting for help rules out a request for any other box of the same boat.
    const bool isHelpAsked = std::ranges::any_of(
        boat->BoxList, [](auto& box) { return box->HelpState == Orvo::BoatBoxHelpState::NeedHelp; });
    menu->Open(slot, {.pay = pay, .isOwn = isOwner, .canAskHelp = !isHelpAsked});
}

void DragonBoatWidget::OnClickActionRaft() {
    HideActionMenu();
    // The lock is only read here. SendBoatBoxSupply takes it, so that it isn't held while the
    // player answers or buys missing goods.
    if (!LockStorage->Boat->IsLocked())
        selected.AskThenSupply([SELF] { SendBoatBoxSupply(); }, Get<LayerPanel>()->depth);
}

void DragonBoatWidget::SendBoatBoxSupply() {
    auto boats = LockStorage->Boat;
    if (!boats->TryLock()) return;
    // The owner's request takes a list of box numbers, even for one box; the helper's takes a
    // single number.
    auto request = DataManager::Instance().IsInMyTown()
                       ? NetworkHelper::SendBoatBoxSupply(curTabIndex, {selected.no})
                       : NetworkHelper::SendBoatBoxSupplyItem(curTabIndex, selected.no);
    // The sound waits for success, so a refused supply doesn't sound like a loaded ship.
    AlertIfRefused(request)->Unlock(boats)->OnSuccess(
        Action<>([] { SoundManager::Instance().PlayUI(0, "3D-Ship-Load", 0.6f, /*loop=*/false); }));
}

void DragonBoatWidget::OnClickActionHelp() {
    HideActionMenu();
    auto boats = LockStorage->Boat;
    if (boats->TryLock()) NetworkHelper::SendBoatHelp(curTabIndex, selected.no)->Unlock(boats);
}

void DragonBoatWidget::OnClickShortCut() {
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::ShowWayToStuff(selected.itemRef);
}

// ---- the boats' rewards

void DragonBoatWidget::OnClickReward() {
    auto& widgets = WidgetManager::Instance();
    if (!widgets.IsActive(DragonBoatRewardListWidget::Id)) widgets.Show<DragonBoatRewardListWidget>();
}

void DragonBoatRewardListWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    std::vector<Ref<Blueprint::BoatOrderReward>> rewards;
    for (auto [id, row] : Table<Blueprint::BoatOrderReward>()) rewards.push_back(row);
    // Rows that share a level stay in the order of the table, because the sort is stable.
    std::ranges::stable_sort(rewards, {}, [](auto& row) { return row->UnlockLevel; });
    list->Fill(rewards, [](Ptr<SceneObject> cell, auto& row) {
        cell->Find("Item")->Get<TItemView>()->SetItem({TItemType::Stuff, row->RewardItemId, row->Qty});
        cell->Find("Lv")->Get<TextLabel>()->text = StringUtil::GetLevel(row->UnlockLevel);
    });
}
