/*
 * Draws the current raft as a grid of slots and turns clicks on them into requests. Changes to the
 * raft or the player's goods mark the view dirty, and UpdateSlots then redraws the slots, line
 * counters and rewards together. Clicking an open box selects it by number and opens the menu,
 * whose actions look the box up again because it may have changed. Requests first take the raft's
 * lock, so that only one is pending at a time. Closing the raft claims the coins and points of its
 * full lines.
 */
#include "features/orders/raft/raft_widget.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "features/orders/box_filling.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/order.h"
#include "requests/orders/raft_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/popups/handing_over.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/avatar_info.h"
#include <cmath>

COMPONENT(RaftRewardRow, Component)
COMPONENT(RaftWidget, PopupBaseType1, (raftBoxSlot),
    (OnClickActionMenuClose, OnClickActionRaft, OnClickActionHelp, OnClickShortCut, OnClickSupplyNow, OnClickSend,
        OnClickCloseConfirm, OnClickComplete))

static bool IsOwner() { return DataManager::Instance().IsInMyTown(); }

// Finds the first level in the table above the player's, which relies on rows in ascending order.
// With levels 10, 15 and 20, a player at 15 gets 20. If no level is higher, the result is the last
// row's, and for an empty table it is 0.
static int32_t LevelOfNextBox() {
    const int32_t playersLevel = DataManager::Instance().MyAvatar->Level;
    int32_t level = 0;
    for (auto [id, row] : Table<Blueprint::RaftOrderLevel>()) {
        level = row->Lv;
        if (level > playersLevel) break;
    }
    return level;
}

// ---- the rewards

void RaftRewardRow::Show(const RaftData& raft, int number, bool isEarned) {
    const auto terms = Row<Blueprint::RaftOrder>(raft.RaftOrderRefID);
    check->SetActive(isEarned);
    points->text = ToNumberString(terms->PointsOfLine(number, raft.Columns));
    // The last reward pays a ticket instead of coins. Its pay view is hidden if the raft's terms
    // have no ticket.
    const bool bringsTicket = number == RaftData::Lines;
    pay->object->SetActive(!bringsTicket || terms->Line3RewardTicket);
    if (!bringsTicket)
        pay->Set(TItem::Coins(terms->CoinsOfLine(number, raft.Columns)));
    else if (terms->Line3RewardTicket)
        pay->Set(TItem::Of(TItemType::Ticket, *terms->Line3RewardTicket));
    payTooltip->SetItem(pay->Price().type, pay->Price().itemRef);
    pointsTooltip->SetItem(TItemType::RaftPoint, 0);
}

// Rewards are earned in order, whichever lines are full: with `earned` 2, rows 1 and 2 get their
// check marks even if the full lines are 1 and 3. `panel` selects the rows on the main screen or
// those in the confirmation.
void RaftWidget::ShowRewards(std::string_view panel, int earned) {
    for (int number = 1; number <= RaftData::Lines; ++number)
        ChildAt(std::string(panel) + "/" + std::to_string(number))
            ->Get<RaftRewardRow>()
            ->Show(*raft, number, earned >= number);
}

// ---- the screen

void RaftWidget::OnSetupView() {
    // The screen keeps this raft for as long as it is open. ShouldClose compares it with the
    // current one.
    raft = DataManager::Instance().Raft;
    auto me = DataManager::Instance().MyAvatar;
    me->Seed->FxChangedAt.Subscribe(this, [this](auto&) { ViewIsDirty = true; });
    me->Stuff->FxChangedAt.Subscribe(this, [this](auto&) { ViewIsDirty = true; });
    raft->ChangedAt.Subscribe(this, [this](auto&) { ViewIsDirty = true; });
    // One response can change both the goods and the raft, so changes within a frame are combined
    // into one update. The flag is cleared first, so that a change during UpdateSlots can set it
    // again.
    ViewIsDirty.AsStream().OnlyTrue().OncePerFrame().Subscribe(this, [this](bool) {
        ViewIsDirty = false;
        UpdateSlots();
    });
    waitPanel->Bind(raft->Lock.AsStream());
}

void RaftWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    menu->Close();
    OnClickCloseConfirm();
    send->SetActive(IsOwner());
    UpdateSlots();
    OnUpdateState(); // shows the time while the screen is still opening
}

void RaftWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    const double left = (raft->WillCloseAt - ServerClock->Now()).Seconds();
    // Rounds up, so 0.4 seconds left still shows as 1 second. The text for a finished raft appears
    // only once the closing time has passed.
    timeLeft->text = left < 0 ? StringUtil::GetUIString("Shipping_TimeOver")
                              : StringUtil::GetFullTimeSpanString(Seconds(std::ceil(left)));
}

void RaftWidget::OnBeginShrink() {
    OnClickCloseConfirm();
    StopAskingToHandOver(); // because the raft may have left
}

bool RaftWidget::ShouldClose() const {
    return raft && DataManager::Instance().Raft.Get() != raft; // there is a new raft
}

Ptr<SceneObject> RaftWidget::ChildAt(const std::string& path) const { return object->Find("Child/" + path); }

// Slots are found by their object's name, which UpdateSlots sets to the box number. The result is
// null for a number without a slot.
Ptr<BoxSlot> RaftWidget::SlotOf(int boxNo) const {
    auto cell = grid->object->Find(std::to_string(boxNo));
    return cell ? cell->Get<BoxSlot>() : nullptr;
}

std::vector<Ptr<BoxSlot>> RaftWidget::UnlockedSlotsOf(int line) const {
    std::vector<Ptr<BoxSlot>> slots;
    for (auto& slot : grid->object->GetAllInChildren<BoxSlot>())
        if (slot->Box().no / RaftData::NumbersPerLine == line) slots.push_back(slot);
    return slots;
}

DeliveryBox RaftWidget::BoxOf(const Orvo::RaftBox& box) const {
    const auto column = raft->ColumnOf(box);
    return {.no = box.BoxNo,
        .itemRef = column->ItemRef,
        .count = column->ItemCount,
        .isFull = box.BoxState == Orvo::RaftBoxState::Closed,
        .asksHelp = box.HelpState == Orvo::RaftBoxHelpState::NeedHelp,
        .helper = box.HelperId(),
        .helpersHead = box.HelperInfo ? box.HelperInfo->Head : nullptr};
}

void RaftWidget::UpdateSlots() {
    const int columns = int(raft->Columns.size());
    // The slots are created line by line, so a row as wide as the number of columns puts each line
    // on its own row.
    grid->perLine = columns;
    for (int line = 1; line <= RaftData::Lines; ++line)
        for (int column = 1; column <= columns; ++column) {
            const int boxNo = line * RaftData::NumbersPerLine + column;
            auto slot = SlotOf(boxNo);
            // A slot is created once and then reused, also when its box changes from locked to
            // unlocked.
            if (!slot) {
                slot = Instantiate(raftBoxSlot, grid->object)->Get<BoxSlot>();
                slot->object->name = std::to_string(boxNo);
            }
            // A place without a box in the raft's data is locked, and shows the level that the
            // player needs.
            auto box = FindBy(raft->Boxes, &Orvo::RaftBox::BoxNo, boxNo);
            box ? slot->Show(BoxOf(*box)) : slot->ShowLocked(LevelOfNextBox());
        }
    grid->Reposition();
    // The counters read the slots' boxes, so they must follow the loop that refreshes the slots.
    for (int line = 1; line <= RaftData::Lines; ++line) UpdateLine(line);
    CelebrateFullLines();
    // Lines still flying don't count yet. If a second line has just become full,
    // CelebrateFullLines has raised linesInFlight to 1, so 2 - 1 = 1 reward is checked until the
    // line arrives. This is why it must run first.
    ShowRewards("Reward", raft->CountFullLines() - linesInFlight);
    // Stops selling goods for the selected box if another player has filled it.
    if (!SelectedOpenBox().no) WidgetManager::Instance().Hide(CrystalPaymentWidget::Id);
}

void RaftWidget::UpdateLine(int line) {
    const std::string path = "L" + std::to_string(line);
    const auto slots = UnlockedSlotsOf(line);
    const bool canFill =
        IsOwner() && std::ranges::any_of(slots, [](auto& slot) { return slot->Box().CanPlayerFillNow(); });
    ChildAt(path + "/State")->SetActive(!canFill);
    ChildAt(path + "/Button-Now")->SetActive(canFill);
    ChildAt(path + "/State/Value")->Get<TextLabel>()->text =
        Format("{0}/{1}", raft->CountBoxes(line, Orvo::RaftBoxState::Closed), int(slots.size()));
}

// Makes each line that has just been filled fly to the next free mark among the rewards.
void RaftWidget::CelebrateFullLines() {
    // The first update only records the lines that are already full, so opening the screen sets
    // off no flights. The exchange stands before the owner check so that isShown is set for
    // visitors too.
    const bool celebrates = std::exchange(isShown, true) && IsOwner();
    for (int line = 1; line <= RaftData::Lines; ++line) {
        // The insertion must come before the check of `celebrates`, or lines that were full at the
        // start would fly at the next update. It also keeps a line from flying twice.
        if (!raft->IsLineFull(line) || !fullLines.insert(line).second || !celebrates) continue;
        ++linesInFlight;
        auto flight = Magnet::Spawn<MagnetRaftLine>(ChildAt("L" + std::to_string(line)));
        auto mark = ChildAt("Reward/" + std::to_string(fullLines.size()) + "/Complete");
        flight->targetObj = mark;
        flight->SetFinalizeHandler([SELF, mark] {
            if (object) OnFullLineArrived(mark);
        });
    }
}

void RaftWidget::OnFullLineArrived(Ptr<SceneObject> mark) {
    constexpr float seconds = 0.2f;
    // Must come before ShowRewards, so that the line that has arrived gets its check mark.
    --linesInFlight;
    ShowRewards("Reward", raft->CountFullLines() - linesInFlight);
    Tween::Scale(mark, {1.2f, 1.2f, 1.2f}, seconds, TweenType::linear,
        [mark] { Tween::Scale(mark, {1, 1, 1}, seconds, TweenType::linear); });
}

// ---- a box

void RaftWidget::OnClickBox(Ptr<BoxSlot> slot) {
    const auto& box = slot->Box();
    menu->Close();
    if (!box.MayPlayerFill())
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "ShippingTooltip_TownOwnersBox");
    // A box with a helper offers a visitor nothing. For the owner, it shows the helper if the box
    // is full, and otherwise sends a request to close the help.
    if (!IsOwner() && box.helper) return;
    if (box.helper && box.isFull) return Screens::ShowAvatarInfo(box.helper);
    if (box.helper) {
        if (raft->TryLock()) NetworkHelper::SendRaftBoxHelpClose(box.no, box.helper)->Unlock(raft);
        return;
    }
    if (!box.IsOpen()) return;

    // Keeps the number rather than the box, so that the menu's actions see the box's state at the
    // time of their click.
    selectedBoxNumber = box.no;
    const auto goods = Row<Blueprint::Stuff>(box.itemRef);
    // Coins and experience are set per piece: at 5 coins each, a box of 4 pays 20.
    const auto pay =
        TItems().Add(TItem::Coins(goods->RaftCoin * box.count)).Add({TItemType::Exp, 0, goods->RaftExp * box.count});
    // Only one box in a line can ask for help at a time, so the menu doesn't offer it while
    // another does.
    const bool isHelpAsked = std::ranges::any_of(
        UnlockedSlotsOf(box.no / RaftData::NumbersPerLine), [](auto& other) { return other->Box().asksHelp; });
    menu->Open(slot, {.pay = pay, .isOwn = IsOwner(), .canAskHelp = !isHelpAsked});
}

DeliveryBox RaftWidget::SelectedOpenBox() const {
    auto slot = SlotOf(selectedBoxNumber);
    return slot && slot->Box().IsOpen() ? slot->Box() : DeliveryBox();
}

void RaftWidget::OnClickActionRaft() {
    menu->Close();
    const auto box = SelectedOpenBox(); // another player may have filled it in the meantime
    if (box.no) box.AskThenSupply([SELF, no = box.no] { SendSupply(no); }, Get<LayerPanel>()->depth);
}

static Vec2 ScreenPointOf(Ptr<SceneObject> view) { return GUIUtil::UIWorldToUIScreenPoint(view->WorldPosition()); }

void RaftWidget::SendSupply(int16_t boxNo) {
    auto slot = SlotOf(boxNo);
    // Checks the box again, because it can be filled while the player is still being asked about
    // missing goods. The lock is taken last, so that a box that is no longer open doesn't leave
    // the raft locked.
    if (!slot || !slot->Box().IsOpen() || !raft->TryLock()) return;
    SoundManager::Instance().PlayUI(0, "3D-Ship-Load", 0.6f, /*loop=*/false);
    const Vec2 from = ScreenPointOf(slot->object);
    // The owner's request takes a list of boxes, and Filling uses it for several at once. A
    // visitor's help is a different request, for a single box.
    auto request =
        IsOwner() ? NetworkHelper::SendRaftBoxSupply({boxNo}, from) : NetworkHelper::SendRaftBoxSupplyHelp(boxNo, from);
    AlertIfRefused(request)->Unlock(raft);
}

void RaftWidget::OnClickActionHelp() {
    menu->Close();
    const auto box = SelectedOpenBox();
    if (box.no && raft->TryLock()) NetworkHelper::SendRaftBoxNeedHelp(box.no, box.itemRef, box.count)->Unlock(raft);
}

void RaftWidget::OnClickShortCut() {
    // If no open box is selected, this is the empty box's itemRef, and the click does nothing.
    const auto goods = SelectedOpenBox().itemRef;
    if (!goods) return;
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::ShowWayToStuff(goods);
}

// ---- a whole line

class RaftWidget::Filling final : public BoxFilling {
public:
    explicit Filling(Ptr<RaftWidget> screen) : screen(screen) {}

    // Asks the slot rather than the list that FillBoxes was given, because boxes can be filled
    // during the run. The numbers come from existing slots, and UpdateSlots doesn't remove any.
    bool IsOpen(int16_t boxNo) const override { return screen->SlotOf(boxNo)->Box().IsOpen(); }
    Ref<NetMessageContext> Send(List<int16_t> boxNumbers) override {
        auto raft = screen->raft;
        // Null means that nothing was sent, because the raft is no longer in play or another
        // request is pending.
        if (raft->State != Orvo::RaftState::Playing || !raft->TryLock()) return nullptr;
        SoundManager::Instance().PlayUI(0, "3D-Ship-Load", 0.6f, /*loop=*/false);
        // The whole group starts from its first box, so the list must not be empty.
        const Vec2 from = ScreenPointOf(screen->SlotOf(boxNumbers[0])->object);
        return AlertIfRefused(NetworkHelper::SendRaftBoxSupply(boxNumbers, from))->Unlock(raft);
    }

private:
    Ptr<RaftWidget> screen;
};

void RaftWidget::OnClickSupplyNow(int line) {
    // One run at a time, whichever line it is for.
    if (filling) return;
    menu->Close();
    std::vector<DeliveryBox> boxes;
    for (auto& slot : UnlockedSlotsOf(line)) boxes.push_back(slot->Box());
    StartUnlessRunning(filling, FillBoxes(boxes, New<Filling>(this)));
}

// ---- sending the raft off

void RaftWidget::OnNavigateBack() { confirm->ActiveSelf() ? OnClickCloseConfirm() : OnClickClose(); }

void RaftWidget::OnClickSend() {
    menu->Close();
    if (!IsExpanded()) return;
    if (raft->WillCloseAt < ServerClock->Now()) {
        UIManager::Instance().ChangeToBasicState();
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "raft_Alert_Departed");
    }
    // The raft can't be sent while a helper is attached to an unfilled box. The owner can click
    // that box to close the help first.
    const bool helpWaits = std::ranges::any_of(
        raft->Boxes, [](auto& box) { return box->BoxState == Orvo::RaftBoxState::Opened && box->HelperId(); });
    if (helpWaits) return WidgetManager::Instance().Alert(AlertMessageType::Guidance, "Shipping_Alert_FriendHelp");
    const int full = raft->CountFullLines();
    confirm->SetActive(true);
    ShowRewards("Confirm/Reward", full);
    confirmText->text =
        StringUtil::GetUIString(full == RaftData::Lines ? "Shipping_Desc_Complete" : "Shipping_Desc_NotComplete_Red");
}

void RaftWidget::OnClickComplete() {
    if (!raft->TryLock()) return;
    const auto terms = Row<Blueprint::RaftOrder>(raft->RaftOrderRefID);
    int coins = 0, points = 0;
    // Adds up rewards by their number, not by line: with 2 full lines, it claims rewards 1 and 2.
    // The sums must agree with what ShowRewards displayed, so both use the same terms and columns.
    for (int number = 1; number <= raft->CountFullLines(); ++number) {
        coins += terms->CoinsOfLine(number, raft->Columns);
        points += terms->PointsOfLine(number, raft->Columns);
    }
    NetworkHelper::SendRaftClose(coins, points, /*autoClose=*/false)->Unlock(raft);
    // Leaves without waiting for the response. The request itself unlocks the raft.
    UIManager::Instance().ChangeToBasicState();
}
