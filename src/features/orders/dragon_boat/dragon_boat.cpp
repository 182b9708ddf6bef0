/*
 * Runs one boat on the screen, from the BoatData found under its index. UpdateDragonBoatView
 * chooses and fills the visible groups, MoveIn and MoveOut slide them, and Update keeps the
 * buttons, prices and progress current. After a slide the view is updated again, to catch up with
 * the data. The requests sent here share the lock LockStorage->Boat, so a click that finds it
 * taken sends nothing. During a slide, clicks on boxes are ignored and the buttons for loading,
 * switching and collecting are hidden.
 */
#include "features/orders/dragon_boat/dragon_boat.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/orders/box_filling.h"
#include "features/orders/dragon_boat/dragon_boat_widget.h"
#include "net/net_message_context.h"
#include "protocol/boat.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "requests/orders/boat_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/orders/boat_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/messages.h"
#include <numeric>

COMPONENT(DragonBoat, Component, (dragonBoatIndex),
    (OnClickBuildBoat, OnClickSupplyNow, OnClickSwitch, OnClickTimeSkip, OnClickReward, OnReturned))

static constexpr float OutOfView = 1000, MoveSeconds = 3;

static bool IsOwner() { return DataManager::Instance().IsInMyTown(); }

static DeliveryBox BoxOf(const Orvo::BoatBox& box) {
    // A box with a helper's goods isn't full until its state is Closed. Until then `helper` alone
    // keeps it from being open.
    return {.no = box.BoxNo,
        .itemRef = box.ItemRef,
        .count = box.ItemCount,
        .isFull = box.BoxState == Orvo::BoatBoxState::Closed,
        .asksHelp = box.HelpState == Orvo::BoatBoxHelpState::NeedHelp,
        .helper = box.HelperId,
        .helpersHead = box.HelperHead};
}

Ref<BoatData> DragonBoat::Boat() const { return At(DataManager::Instance().Boats, dragonBoatIndex); }

Ptr<DragonBoatWidget> DragonBoat::Screen() const { return object->GetInParents<DragonBoatWidget>(); }

// ---- what is shown

// Shows the next boat at its mooring, without letting it sail in. The owner has buttons beside the boat. Visitors
// don't, so the boat is centred for them.
void DragonBoat::PlaceWithoutSailing() {
    // The next MoveIn uses up this flag, so it holds for one arrival only.
    isInit = true;
    // Cancels the offset of `exist` within this object: if that is at -150, this object moves to
    // 150.
    object->position.x = IsOwner() ? 0 : -exist->position.x;
}

void DragonBoat::UpdateDragonBoatView(bool isMove) {
    auto& data = DataManager::Instance();
    const auto row = Row<Blueprint::Boat>(dragonBoatIndex);
    const auto boat = Boat();
    // The level matters only to the owner. For a visitor, `disable` means that the boat hasn't
    // been built.
    const bool isReached = !IsOwner() || data.MyAvatar->Level >= row->Lv;
    // Boats are offered one after the other: with one boat built, 1 == 2 - 1 makes the second the
    // next, while the third shows neither a price nor a boat.
    const bool isNext = int32_t(data.Boats.size()) == dragonBoatIndex - 1;
    disable->SetActive(IsOwner() ? !isReached : !boat);
    empty->SetActive(IsOwner() && isReached && !boat && isNext);
    exist->SetActive(isReached && boat);
    remainTime->SetActive(isReached && boat && boat->IsAway());
    unlockLevel->text = IsOwner() ? StringUtil::GetLevel(row->Lv) : "";
    buildPrice->Set(TItem::Coins(row->PriceCoin));
    // `exist` is only active if there is a boat, so the code below can use `boat` without a check.
    if (!exist->ActiveSelf()) return;

    loading->SetActive(boat->BoatState.Get() == Orvo::BoatState::Supplying);
    returned->SetActive(boat->HasReturned());
    if (loading->ActiveSelf()) ShowBoxes(*boat);
    if (returned->ActiveSelf()) rewards->SetItems(TItems().Add(TItemType::Stuff, boat->RewardList));
    if (boat->IsAway()) timer->StartTimer(boat->RewardAt);
    // Empty boats come in from the negative side and leave for the positive one. Returning boats
    // take the opposite way, so the two slides look like one round trip.
    if (isMove && loading->ActiveSelf()) MoveIn(loading, -OutOfView);
    if (isMove && returned->ActiveSelf()) MoveIn(returned, OutOfView);
}

void DragonBoat::ShowBoxes(const BoatData& boat) {
    const auto& slots = boxes->object->Children();
    for (size_t i = 0; i < slots.size(); ++i) {
        // Slots beyond the boat's boxes are hidden, and Reposition then lays out the grid again.
        slots[i]->SetActive(i < boat.BoxList.size());
        if (i < boat.BoxList.size()) slots[i]->GetInChildren<BoxSlot>()->Show(BoxOf(*boat.BoxList[i]));
    }
    boxes->Reposition();
    ShowExpReward(boat);
}

void DragonBoat::ShowExpReward(const BoatData& boat) {
    int exp = 0;
    for (auto& box : boat.BoxList)
        if (BoatData::IsOpen(*box)) exp += Row<Blueprint::Stuff>(box->ItemRef)->BoatExp * box->ItemCount;
    payView->SetActive(IsOwner() && exp > 0); // a helper sees the experience for each box instead
    pay->SetItem({TItemType::Exp, 0, exp});
}

void DragonBoat::Update() {
    auto& ui = UIManager::Instance();
    // A hidden boat counts as none, which hides the buttons that depend on it and ends the method
    // before the countdown.
    const auto boat = exist->ActiveSelf() ? Boat() : nullptr;
    const bool isLoading = boat && boat->BoatState.Get() == Orvo::BoatState::Supplying;
    const bool mayAct = IsOwner() && !isMoving, isFree = mayAct && !ui.IsTutorialMode();
    supplyNow->SetActive(isLoading && isFree && boat->CanBeLoadedBy(*DataManager::Instance().MyAvatar, IsOwner()));
    switchPrice->object->SetActive(isLoading && isFree);
    // ClearBoatBox empties `rewards` once they are collected, so the button can't come back before
    // new rewards are shown.
    collect->SetActive(mayAct && boat && boat->HasReturned() && returned->ActiveSelf() && !rewards->items.empty());
    if (isLoading)
        switchPrice->Set(
            TItem::Crystals(BlueprintStorage::GetConstantInt(Blueprint::ConstantType::BoatSwitchCostCrystal)));
    skip->object->SetActive(IsOwner());
    if (!boat || !boat->IsAway()) return;
    skip->Set(TItem::Crystals(DataHelper::CalcCrystalOnSkipProductionTime(boat->RewardAt)));
    const double wholeTrip = Minutes(boat->TradingTimeMinute).Seconds();
    // The bar shows the part of the trip that is left: 12 of 30 minutes give 0.4, and it falls to
    // 0 at RewardAt.
    progress->value = float((boat->RewardAt - ServerClock->Now()).Seconds() / wholeTrip);
}

// ---- sailing in and out

void DragonBoat::MoveIn(Ptr<SceneObject> group, float from) {
    Tween::CancelAll(group);
    // Reads and clears isInit in one step. If it was set, the group is put in its place at once,
    // and isMoving isn't set here.
    group->position.x = std::exchange(isInit, false) ? 0 : from;
    if (group->position.x == 0) return;
    isMoving = true;
    Tween::MoveX(group, 0, MoveSeconds, TweenType::easeOutQuad, [SELF] {
        isMoving = false;
        UpdateDragonBoatView(/*isMove=*/false); // shows what has changed in the meantime
    });
}

void DragonBoat::MoveOut(Ptr<SceneObject> group, float to, bool bringsNext) {
    Tween::CancelAll(group);
    isMoving = true;
    Tween::MoveX(group, to, MoveSeconds, TweenType::easeInQuad, [SELF, bringsNext] {
        isMoving = false;
        // `bringsNext` becomes isMove: after the rewards are collected, the next boat sails in,
        // while a boat sent off only leaves its countdown.
        UpdateDragonBoatView(bringsNext);
    });
}

void DragonBoat::MoveOutViewForSend() { MoveOut(loading, OutOfView, /*bringsNext=*/false); }
void DragonBoat::MoveOutViewForReward() { MoveOut(returned, -OutOfView, /*bringsNext=*/true); }

// ---- the boxes

void DragonBoat::OnClickBox(Ptr<BoxSlot> slot) {
    auto boats = LockStorage->Boat;
    // A request under way may be changing the boxes, so clicks wait until it has released the
    // lock.
    if (isMoving || boats->IsLocked()) return;
    auto screen = Screen();
    screen->HideActionMenu();
    const auto& box = slot->Box();
    // The order of the cases matters. A helper's box comes first: it leads to the helper's
    // profile, unless the owner still has to accept the goods, which the next case does. The owner
    // may fill any box, so the alert is only for guests. What remains is a full box, which shows
    // the trip time, or an open one, which gets the menu.
    if (box.helper && (box.isFull || !IsOwner())) return Screens::ShowAvatarInfo(box.helper);
    if (box.helper) {
        if (boats->TryLock()) NetworkHelper::SendBoatHelpConfirm(dragonBoatIndex, box.no)->Unlock(boats);
    } else if (!box.MayPlayerFill())
        WidgetManager::Instance().Alert(AlertMessageType::Info, "ShippingTooltip_TownOwnersBox");
    else if (box.isFull)
        ShowTripTime(slot);
    else
        screen->ShowMenu(slot, dragonBoatIndex);
}

void DragonBoat::ShowTripTime(Ptr<BoxSlot> slot) {
    constexpr float seconds = 2;
    const auto text = StringUtil::GetUIString("DragonBoat_DeliveryTime", std::to_string(Boat()->TradingTimeMinute));
    WidgetManager::Instance().Hide(TooltipMessage::Id);
    WidgetManager::Instance().Show<TooltipMessage>()->UpdateViewByText(text, slot->object, seconds);
}

// Connects FillBoxes with this boat. FillBoxes works on copies made at the click, so IsOpen looks
// the box up in the current data. A boat or box that is gone counts as not open.
class DragonBoat::Filling final : public BoxFilling {
public:
    explicit Filling(Ptr<DragonBoat> entry) : entry(entry) {}

    bool IsOpen(int16_t boxNo) const override {
        auto boat = entry->Boat();
        auto box = boat ? FindBy(boat->BoxList, &Orvo::BoatBox::BoxNo, boxNo) : nullptr;
        return box && BoatData::IsOpen(*box);
    }
    Ref<NetMessageContext> Send(List<int16_t> boxNumbers) override {
        auto boats = LockStorage->Boat;
        // If another boat request holds the lock, null tells FillBoxes that nothing was sent.
        return boats->TryLock() ? AlertIfRefused(SendLoad(entry->dragonBoatIndex, boxNumbers))->Unlock(boats) : nullptr;
    }
    static Ref<NetMessageContext> SendLoad(int32_t boatRef, List<int16_t> boxNumbers) {
        return NetworkHelper::SendBoatBoxSupply(boatRef, boxNumbers)->OnSuccess([] {
            SoundManager::Instance().PlayUI(0, "3D-Ship-Load", 0.6f, /*loop=*/false);
        });
    }

private:
    Ptr<DragonBoat> entry;
};

void DragonBoat::OnClickSupplyNow() {
    // A second click during the filling is ignored. Two routines at once would each count on the
    // same goods, since neither knows what the other has promised.
    if (filling || !Boat()) return;
    Screen()->HideActionMenu();
    std::vector<DeliveryBox> all;
    // Closed boxes are passed on too, because FillBoxes leaves out those that aren't open.
    for (auto& box : Boat()->BoxList) all.push_back(BoxOf(*box));
    StartUnlessRunning(filling, FillBoxes(all, New<Filling>(this)));
}

// ---- the buttons

void DragonBoat::OnClickBuildBoat() {
    isInit = false; // the new boat sails in
    if (buildPrice->CanPay()) return Screen()->BuildBoat(dragonBoatIndex);
    Screens::ShowCoinShopWidget(
        GOAction<>::New(object)->OnLive([SELF] { Screen()->SetDragonBoatView(/*isMove=*/false); }));
}

void DragonBoat::OnClickSwitch() {
    // Only tests the lock. SwitchBoat takes it after the answer, so an open question doesn't block
    // other boat requests.
    if (LockStorage->Boat->IsLocked()) return;
    // Goods are at stake if a box is full or holds what a helper brought. Otherwise the switch
    // needs no question.
    const bool hasGoods = std::ranges::any_of(
        Boat()->BoxList, [](auto& box) { return box->BoxState == Orvo::BoatBoxState::Closed || box->HelperId; });
    if (!hasGoods) return SwitchBoat();
    QuestionWidget::AskToDestroy(
        object, StringUtil::GetUIString("DragonBoat_ConfirmToSwitch"), [SELF] { SwitchBoat(); });
}

static Action<> CrystalShopOpener() {
    return [] { Screens::ShowDiamondShopWidget(); };
}

void DragonBoat::SwitchBoat() {
    auto boats = LockStorage->Boat;
    if (!boats->TryLock()) return;
    NetworkHelper::SendBoatSwitch(dragonBoatIndex)
        ->Unlock(boats)
        ->OnSuccess(object, [SELF] { UpdateDragonBoatView(/*isMove=*/true); })
        ->OnUnderflowCrystal(CrystalShopOpener());
}

void DragonBoat::OnClickTimeSkip() {
    auto boats = LockStorage->Boat;
    if (!boats->TryLock()) return;
    // Calculated anew at the click, in the same way as the price that Update shows, since it
    // depends on RewardAt.
    const int price = DataHelper::CalcCrystalOnSkipProductionTime(Boat()->RewardAt);
    NetworkHelper::SendBoatRewardCoolTimeSkip(dragonBoatIndex, price)
        ->Unlock(boats)
        ->OnUnderflowCrystal(CrystalShopOpener());
}

void DragonBoat::OnClickReward() {
    auto boats = LockStorage->Boat;
    if (boats->IsLocked()) return;
    const auto& brought = Boat()->RewardList;
    // Counts pieces, not kinds: rewards of 2, 1 and 1 need room for 4. They are collected together
    // or not at all.
    const int total =
        std::accumulate(brought.begin(), brought.end(), 0, [](int sum, auto& reward) { return sum + reward->Count; });
    if (!DataManager::Instance().MyAvatar->Stuff->CanInsertToStorage(total))
        return Screens::StorageFullOnGUI(Blueprint::StuffType::Barn);
    // Locked only after the check for room, so that the early return above leaves no lock behind.
    boats->TryLock();
    NetworkHelper::SendBoatRewardCollectItem(dragonBoatIndex)->Unlock(boats)->OnSuccess(object, [SELF] {
        // Emptied first, so that the boat sails away without its rewards. The end of that slide
        // brings the next one.
        ClearBoatBox();
        MoveOutViewForReward();
    });
}
