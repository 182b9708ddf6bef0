#include "features/orders/raft/raft_widget.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "features/rewards/magnets/badge_magnets.h"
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
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include <cmath>

COMPONENT(RaftBoxSlot, Component, (), (OnClickSlot))
COMPONENT(RaftRewardRow, Component)
COMPONENT(RaftWidget, PopupBaseType1, (raftBoxSlot),
    (OnClickActionMenuClose, OnClickActionRaft, OnClickActionHelp, OnClickShortCut, OnClickSupplyNow, OnClickSend,
        OnClickCloseConfirm, OnClickComplete))

static bool IsOwner() { return DataManager::Instance().IsInMyTown(); }

// ---- a box

static int32_t LevelOfNextBox() {
    const int32_t playersLevel = DataManager::Instance().MyAvatar->Level;
    int32_t level = 0;
    for (auto [id, row] : Table<Blueprint::RaftOrderLevel>()) {
        level = row->Lv;
        if (level > playersLevel) break;
    }
    return level;
}

void RaftBoxSlot::UpdateSlot(Ref<Orvo::RaftBox> newBox) {
    box = newBox;
    const bool isOpen = box && box->BoxState == Orvo::RaftBoxState::Opened && !box->HelperId();
    column = isOpen ? DataManager::Instance().Raft.Get()->ColumnOf(*box) : nullptr;
    active->SetActive(bool(column));
    inactive->SetActive(!box);
    closed->SetActive(box && !isOpen);
    if (!box)
        level->text = StringUtil::GetLevel(LevelOfNextBox());
    else if (column)
        ShowGoods();
    else if (!isOpen)
        ShowHelper();
}

void RaftBoxSlot::ShowGoods() {
    goods->SetItem({TItemType::Stuff, column->ItemRef, column->ItemCount});
    asksHelp->SetActive(box->HelpState == Orvo::RaftBoxHelpState::NeedHelp);
}

void RaftBoxSlot::ShowHelper() {
    const bool isHelped = box->HelperId() != 0, hasClosed = box->BoxState == Orvo::RaftBoxState::Closed;
    isFull->SetActive(!isHelped);
    helper->object->SetActive(isHelped);
    isAccepted->SetActive(hasClosed);
    waits->SetActive(!hasClosed);
    if (isHelped) helper->SetHead(box->HelperId(), box->HelperInfo->Head);
}

bool RaftBoxSlot::CanBeFilled() const {
    return column && DataManager::Instance().MyAvatar->GetStuffCount(column->ItemRef) >= column->ItemCount;
}

void RaftBoxSlot::OnClickSlot() {
    auto tooltip = active->Get<TItemTooltip>();
    if (box && !(column && tooltip->HasExplained())) object->GetInParents<RaftWidget>()->OnClickBox(this);
}

// ---- the rewards

void RaftRewardRow::Show(const RaftData& raft, int number, bool isEarned) {
    const auto terms = Row<Blueprint::RaftOrder>(raft.RaftOrderRefID);
    check->SetActive(isEarned);
    points->text = ToNumberString(terms->PointsOfLine(number, raft.Columns));
    const bool bringsTicket = number == RaftData::Lines;
    pay->object->SetActive(!bringsTicket || terms->Line3RewardTicket);
    if (!bringsTicket)
        pay->Set(TItem::Coins(terms->CoinsOfLine(number, raft.Columns)));
    else if (terms->Line3RewardTicket)
        pay->Set(TItem::Of(TItemType::Ticket, *terms->Line3RewardTicket));
}

void RaftWidget::ShowRewards(std::string_view panel, int earned) {
    for (int number = 1; number <= RaftData::Lines; ++number)
        In(std::string(panel) + "/" + std::to_string(number))
            ->Get<RaftRewardRow>()
            ->Show(*raft, number, earned >= number);
}

// ---- the screen

void RaftWidget::OnSetupView() {
    raft = DataManager::Instance().Raft;
    auto me = DataManager::Instance().MyAvatar;
    me->Seed->FxChangedAt.Subscribe(this, [this](auto&) { ViewIsDirty = true; });
    me->Stuff->FxChangedAt.Subscribe(this, [this](auto&) { ViewIsDirty = true; });
    raft->ChangedAt.Subscribe(this, [this](auto&) { ViewIsDirty = true; });
    ViewIsDirty.AsStream().OnlyTrue().OncePerFrame().Subscribe(this, [this](bool) {
        ViewIsDirty = false;
        UpdateSlots();
    });
    object->Own(waitPanel->Bind(raft->Lock.AsStream()));
}

void RaftWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    menu->Close();
    OnClickCloseConfirm();
    send->enableButton = IsOwner();
    UpdateSlots();
}

void RaftWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    const double left = (raft->WillCloseAt - ServerClock->Now()).Seconds();
    timeLeft->text = left < 0 ? StringUtil::GetUIString("Shipping_TimeOver")
                              : StringUtil::GetFullTimeSpanString(Seconds(std::ceil(left)));
}

bool RaftWidget::HasEnded() const { return raft && DataManager::Instance().Raft.Get() != raft; } // the next one waits

Ptr<SceneObject> RaftWidget::In(const std::string& path) const { return object->Find("Child/" + path); }

Ptr<RaftBoxSlot> RaftWidget::SlotOf(int boxNo) const {
    auto cell = grid->object->Find(std::to_string(boxNo));
    return cell ? cell->Get<RaftBoxSlot>() : nullptr;
}

std::vector<Ptr<RaftBoxSlot>> RaftWidget::SlotsOf(int line) const {
    std::vector<Ptr<RaftBoxSlot>> slots;
    for (auto& cell : grid->object->Children())
        if (auto slot = cell->Get<RaftBoxSlot>(); slot->box && RaftData::LineOf(*slot->box) == line)
            slots.push_back(slot);
    return slots;
}

void RaftWidget::UpdateSlots() {
    const int columns = int(raft->Columns.size());
    grid->perLine = columns;
    for (int line = 1; line <= RaftData::Lines; ++line)
        for (int column = 1; column <= columns; ++column) {
            const int boxNo = line * RaftData::NumbersPerLine + column;
            auto slot = SlotOf(boxNo);
            if (!slot) {
                slot = Instantiate(raftBoxSlot, grid->object)->Get<RaftBoxSlot>();
                slot->object->name = std::to_string(boxNo);
            }
            slot->UpdateSlot(FindBy(raft->Boxes, &Orvo::RaftBox::BoxNo, boxNo));
        }
    grid->Reposition();
    for (int line = 1; line <= RaftData::Lines; ++line) UpdateLine(line);
    CelebrateFullLines();
    ShowRewards("Reward", raft->FullLines() - linesInFlight);
}

void RaftWidget::UpdateLine(int line) {
    const std::string path = "L" + std::to_string(line);
    const auto slots = SlotsOf(line);
    const bool canFill = IsOwner() && std::ranges::any_of(slots, [](auto& slot) { return slot->CanBeFilled(); });
    In(path + "/State")->SetActive(!canFill);
    In(path + "/Button-Now")->SetActive(canFill);
    In(path + "/State/Value")->Get<TextLabel>()->text =
        Format("{0}/{1}", raft->CountBoxes(line, Orvo::RaftBoxState::Closed), int(slots.size()));
}

// A line that has become full flies to the next mark among the rewards.
void RaftWidget::CelebrateFullLines() {
    const int before = std::exchange(fullLines, raft->FullLines());
    if (before < 0 || fullLines <= before || !IsOwner()) return;
    linesInFlight += fullLines - before;
    for (int number = before + 1; number <= fullLines; ++number) {
        auto flight = Magnet::Spawn<MagnetRaftLine>(In("L" + std::to_string(number)));
        auto mark = In("Reward/" + std::to_string(number) + "/Complete");
        flight->targetObj = mark;
        flight->SetFinalizeHandler([SELF, mark] {
            --linesInFlight;
            ShowRewards("Reward", raft->FullLines() - linesInFlight);
            constexpr float seconds = 0.2f;
            Tween::Scale(mark, {1.2f, 1.2f, 1.2f}, seconds, TweenType::linear, [mark] {
                Tween::Scale(mark, {1, 1, 1}, seconds, TweenType::linear);
            });
        });
    }
}

// ---- a box

void RaftWidget::OnClickBox(Ptr<RaftBoxSlot> cell) {
    auto& box = *cell->box;
    const bool isHelped = box.HelperId() != 0, asksHelp = box.HelpState == Orvo::RaftBoxHelpState::NeedHelp;
    menu->Close();
    if (!IsOwner() && !asksHelp)
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "ShippingTooltip_TownOwnersBox");
    if (!IsOwner() && isHelped) return;
    if (isHelped && box.BoxState == Orvo::RaftBoxState::Closed)
        return UIManager::Instance().ShowAvatarInfo(box.HelperId());
    if (isHelped) return AcceptHelp(box);
    if (!cell->column) return;

    selectedBoxNumber = box.BoxNo;
    const auto goods = SelectedBox();
    const auto row = Row<Blueprint::Stuff>(goods.itemRef);
    const auto inLine = SlotsOf(RaftData::LineOf(box));
    menu->Open(cell->object, {.box = goods,
                                 .pay = TItems()
                                            .Add(TItem::Coins(row->RaftCoin * goods.count))
                                            .Add({TItemType::Exp, 0, row->RaftExp * goods.count}),
                                 .isOwn = IsOwner(),
                                 .canAskHelp = std::ranges::none_of(inLine, [](auto& slot) {
                                     return slot->box->HelpState == Orvo::RaftBoxHelpState::NeedHelp;
                                 })});
}

GoodsBox RaftWidget::SelectedBox() const {
    auto slot = SlotOf(selectedBoxNumber);
    return slot && slot->column ? GoodsBox{selectedBoxNumber, slot->column->ItemRef, slot->column->ItemCount}
                                : GoodsBox();
}

void RaftWidget::OnClickActionRaft() {
    menu->Close();
    const auto box = SelectedBox();
    if (!box.no) return; // somebody has filled it meanwhile
    auto supply = Action<>([SELF, no = box.no] { SendSupply(no); });
    if (SlotOf(box.no)->CanBeFilled())
        WidgetManager::Instance().CropSeedConfirm({box.Goods()}, supply);
    else
        WidgetManager::Instance().CrystalPayment(box.Goods(), supply, nullptr, Get<LayerPanel>()->depth);
}

static Vec2 ScreenPointOf(Ptr<SceneObject> view) { return GUIUtil::UIWorldToUIScreenPoint(view->WorldPosition()); }

void RaftWidget::SendSupply(int16_t boxNo) {
    auto slot = SlotOf(boxNo);
    if (!slot || !slot->column || !raft->TryLock()) return;
    SoundManager::Instance().PlayUI(0, "3D-Ship-Load", 0.6f, /*loop=*/false);
    const Vec2 from = ScreenPointOf(slot->object);
    if (IsOwner())
        NetworkHelper::SendRaftBoxSupply({boxNo}, from)->Unlock(raft);
    else
        NetworkHelper::SendRaftBoxSupplyHelp(boxNo, from)->Unlock(raft);
}

void RaftWidget::OnClickActionHelp() {
    menu->Close();
    const auto box = SelectedBox();
    if (box.no && raft->TryLock()) NetworkHelper::SendRaftBoxNeedHelp(box.no, box.itemRef, box.count)->Unlock(raft);
}

void RaftWidget::AcceptHelp(const Orvo::RaftBox& box) {
    if (raft->TryLock()) NetworkHelper::SendRaftBoxHelpClose(box.BoxNo, box.HelperId())->Unlock(raft);
}

void RaftWidget::OnClickShortCut() {
    const auto goods = SelectedBox().itemRef;
    if (!goods) return;
    UIManager::Instance().ChangeToBasicState();
    ShortCutHelper::ShowWayToStuff(goods);
}

// ---- a whole line

class RaftWidget::Filling final : public BoxFilling {
public:
    explicit Filling(Ptr<RaftWidget> screen) : screen(screen) {}

    bool IsOpen(int16_t boxNo) const override { return bool(screen->SlotOf(boxNo)->column); }
    Ref<NetMessageContext> Send(List<int16_t> boxNumbers) override {
        auto raft = screen->raft;
        if (raft->State != Orvo::RaftState::Playing || !raft->TryLock()) return nullptr;
        SoundManager::Instance().PlayUI(0, "3D-Ship-Load", 0.6f, /*loop=*/false);
        const Vec2 from = ScreenPointOf(screen->SlotOf(boxNumbers[0])->object);
        return NetworkHelper::SendRaftBoxSupply(boxNumbers, from)->Unlock(raft);
    }

private:
    Ptr<RaftWidget> screen;
};

void RaftWidget::OnClickSupplyNow(int line) {
    if (filling) return;
    menu->Close();
    std::vector<GoodsBox> boxes;
    for (auto& slot : SlotsOf(line))
        if (slot->column) boxes.push_back({slot->box->BoxNo, slot->column->ItemRef, slot->column->ItemCount});
    StartOnce(filling, FillBoxes(boxes, New<Filling>(this)));
}

// ---- sending it off

void RaftWidget::OnClickSend() {
    menu->Close();
    if (!IsExpanded()) return;
    if (raft->WillCloseAt < ServerClock->Now()) {
        UIManager::Instance().ChangeToBasicState();
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "raft_Alert_Departed");
    }
    const bool helpWaits = std::ranges::any_of(
        raft->Boxes, [](auto& box) { return box->BoxState == Orvo::RaftBoxState::Opened && box->HelperId(); });
    if (helpWaits) return WidgetManager::Instance().Alert(AlertMessageType::Guidance, "Shipping_Alert_FriendHelp");
    const int full = raft->FullLines();
    confirm->SetActive(true);
    ShowRewards("Confirm/Reward", full);
    confirmText->text =
        StringUtil::GetUIString(full == RaftData::Lines ? "Shipping_Desc_Complete" : "Shipping_Desc_NotComplete_Red");
}

void RaftWidget::OnClickComplete() {
    if (!raft->TryLock()) return;
    const auto terms = Row<Blueprint::RaftOrder>(raft->RaftOrderRefID);
    int coins = 0, points = 0;
    for (int number = 1; number <= raft->FullLines(); ++number) {
        coins += terms->CoinsOfLine(number, raft->Columns);
        points += terms->PointsOfLine(number, raft->Columns);
    }
    NetworkHelper::SendRaftClose(coins, points, /*autoClose=*/false)->Unlock(raft);
    UIManager::Instance().ChangeToBasicState();
}
