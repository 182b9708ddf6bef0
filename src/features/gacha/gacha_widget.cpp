/*
 * Runs the screen of the capsule machine: it shows the board in the player's data, requests a new
 * one when needed, and sends the draws. Updates go through UpdateView, which reads the board
 * afresh and does nothing while there is none. A draw begins in OnClickStart, which reserves the
 * price, starts the lights and sends the request; the response then fills in boxNo and assetArgs.
 * Meanwhile IsRunning blocks the other actions that could disturb the draw. OnDestroy passes on a
 * prize that is still waiting in assetArgs.
 */
#include "features/gacha/gacha_widget.h"
#include "core/audio/sound_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "jobs/changes/asset_jobs.h"
#include "net/net_message_context.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "requests/request_helper.h"
#include "requests/shops/gacha_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(GachaWidget, PopupBaseType1,
    (playSec, maxSpeed, minSpeed, breakSpeed, slotLightPlaySpeed, frameLightPlaySpeed, slotLightWaitSpeed,
        frameLightWaitSpeed),
    (OnClickStart, OnClickRefresh, OnClickReceiveFreeTicket, OnClickTicketBuy, OnClickGuide))

static Ref<Orvo::Gacha> Board() { return DataManager::Instance().MyAvatar->Gacha; }

static int MaxPicks() { return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::GachaPickCountMax); }

// ---- the board

void GachaWidget::OnSetupView() {
    auto& me = *DataManager::Instance().MyAvatar;
    me.Ticket->FxChangedAt.Subscribe(this, [this](DateTime) {
        // Tickets can change before there is a board, and UpdateTicket needs its pick count to
        // find the price.
        if (Board()) UpdateTicket();
    });
    me.GachaUpdatedAt.Subscribe(this, [this](DateTime) { UpdateView(); });
    // UpdateNoti does nothing while the list moves, so this catches up on the lines that have
    // arrived in the meantime.
    historyScroll->onStoppedMoving = [SELF] { UpdateNoti(); };
}

void GachaWidget::OnUpdateView() {
    // IsBoardExpired has to come first, because it also covers a missing board. A board without
    // picks left is replaced here, when the view opens, whereas UpdateView goes on showing it
    // after the last draw.
    if (IsBoardExpired() || Board()->PickCount >= MaxPicks())
        RequestBoard();
    else
        UpdateView();
}

bool GachaWidget::IsBoardExpired() const { return !Board() || Board()->ExpireAt < ServerClock->Now(); }

void GachaWidget::RequestBoard() {
    // Hidden until the response is there, so that no draw can start on the old board. UpdateButton
    // then decides which of them come back.
    for (auto& button : {btnStart, btnRestart, btnChallenge}) button->SetActive(false);
    NetworkHelper::SendGachaRenew()->Then(object, [SELF] { UpdateView(); });
}

void GachaWidget::UpdateView() {
    if (!Board()) return;
    UpdateFreeTicket();
    UpdateSlots();
    UpdateButton();
    UpdateNoti();
}

void GachaWidget::UpdateSlots() {
    // Boxes find their slot by number, so the order of the list doesn't matter. A number without a
    // slot is skipped.
    for (auto& box : Board()->BoxList)
        if (auto slot = SlotOf(box->BoxNo)) slot->UpdateSlot(*box);
}

void GachaWidget::UpdateButton() {
    // The player's data can change during a draw and call UpdateView; the buttons that
    // OnClickStart has hidden must stay hidden then.
    if (IsRunning()) return;
    // If the maximum were 5, no picks or an expired board would show only btnStart, 1 to 4 picks
    // would add btnRestart, and 5 picks would leave only btnChallenge.
    const bool isFresh = Board()->PickCount == 0 || IsBoardExpired(),
               isEmpty = !isFresh && Board()->PickCount >= MaxPicks();
    btnStart->SetActive(!isEmpty);
    btnRestart->SetActive(!isFresh && !isEmpty);
    btnChallenge->SetActive(isEmpty);
    UpdateTicket();
}

// ---- tickets

static int CostOf(int pick) { // `pick` counts from 1; returns 0 if there is no such pick
    auto row = Row<Blueprint::GachaCost>(pick);
    return row ? row->TicketCount : 0;
}

// After 2 picks this is the price of pick 3.
int GachaWidget::NextDrawCost() const { return CostOf(Board()->PickCount + 1); }

void GachaWidget::AlertIfCostRises() {
    // After the last pick the next cost is 0, so the method ends here too.
    if (NextDrawCost() <= CostOf(Board()->PickCount)) return;
    WidgetManager::Instance().AlertWithString(
        AlertMessageType::Info, StringUtil::GetUIString("Gacha_CostsMore", ToNumberString(NextDrawCost())));
}

int GachaWidget::GetTicketCount() const {
    // The owned count still contains the price of a draw that has no response yet. With 4 tickets
    // and a price of 1, the player sees 3 at once.
    return DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::Gacha) - reservedTickets;
}

static int GachaTicketID() {
    return FindRow<Blueprint::Ticket>([](auto& row) { return row.Type == Blueprint::TicketType::Gacha; })->ID;
}

void GachaWidget::UpdateTicket() {
    ticketCount->text = ToNumberString(GetTicketCount());
    // When no draw is left, the view keeps its last price instead of showing 0.
    if (NextDrawCost() > 0) cost->Set({TItemType::Ticket, GachaTicketID(), NextDrawCost()});
}

void GachaWidget::OnClickTicketBuy() {
    if (!IsRunning()) Screens::ShowTicketShopWidget(Blueprint::TicketShopType::Gacha);
}

void GachaWidget::UpdateFreeTicket() {
    const bool isDue = Board()->NextFreeTicketAt < ServerClock->Now();
    btnFreeTicket->enableButton = isDue;
    freeLabel->SetActive(isDue);
    freeTimer->SetActive(!isDue);
    if (isDue) return;
    // Runs the whole check again when the time is up, so the button becomes usable without any
    // news from the server.
    freeTimer->onTimeOut = [SELF] { UpdateFreeTicket(); };
    freeTimer->StartTimer(Board()->NextFreeTicketAt);
}

void GachaWidget::OnClickReceiveFreeTicket() {
    if (IsRunning() || !IsExpanded() || !btnFreeTicket->enableButton) return;
    // Blocks a second request while the first is under way. UpdateView sets the button again from
    // NextFreeTicketAt.
    btnFreeTicket->enableButton = false;
    // The response can arrive after the screen has gone. The tickets are the player's all the
    // same, so they are then applied without the effect, and the screen isn't touched.
    auto onCollected = [screen = Ptr(this)](Ref<Orvo::GachaFreeTicketCollectAck> response) {
        auto gained = AssetArgs::New(response->TicketChangeList);
        JobHelper::Run(screen ? Jobs::AcquireAssets({}, gained, /*isRareEffect=*/false) : Jobs::ApplyAssets(gained));
        if (screen) screen->UpdateView();
    };
    NetworkHelper::CollectGachaFreeTicket()->OnSuccess(onCollected);
}

// ---- a draw

void GachaWidget::OnClickStart() {
    if (!IsExpanded() || IsRunning()) return;
    // This click only fetches a new board; the player has to click again to draw from it.
    if (IsBoardExpired()) return RequestBoard();
    const int price = NextDrawCost();
    if (price < 1 || GetTicketCount() < price) return OnClickTicketBuy();
    reservedTickets = price;
    // Cleared before the light starts, since 0 and null mean that there is no response yet. Values
    // left from the last draw would pass for the result of this one.
    boxNo = 0;
    assetArgs = nullptr;
    // The idle lights have to stop first, or StartUnlessRunning would find frameAnim still running
    // and leave it as it is.
    if (slotAnim) slotAnim->Stop();
    if (frameAnim) frameAnim->Stop();
    StartUnlessRunning(frameAnim, PlayFrameAnim());
    StartUnlessRunning(spinning, PlaySlotAnim());
    UpdateTicket();
    for (auto& button : {btnStart, btnClose, btnRestart, btnChallenge}) button->SetActive(false);
    // By now the server has made the draw, so the prize is applied in either case. If the light no
    // longer runs or the screen has gone, the HUD may show it immediately. Otherwise only the data
    // changes, and assetArgs holds the prize back so that the HUD doesn't reveal it before the
    // light stops.
    auto onPicked = [screen = Ptr(this)](Ref<Orvo::GachaPickAck> response) {
        auto won = AssetArgs::New(response->MoneyChangeList, response->BarnChangeList, response->SiloChangeList,
            response->ClothBagChangeList, response->FurnitureChangeList, response->ArtifactChangeList,
            response->TicketChangeList);
        Analytics::OnGachaPick(EventLogArgs::New(won, nullptr));
        if (screen) screen->reservedTickets = 0;
        if (!screen || !screen->IsRunning()) return JobHelper::Run(Jobs::ApplyAssets(won));
        Jobs::ApplyWithoutHUD(won);
        screen->assetArgs = won;
        screen->boxNo = response->BoxNo;
    };
    // A failed request has to release the reserved tickets, or GetTicketCount would stay too low.
    NetworkHelper::SendGachaStart()->OnSuccess(onPicked)->OnFailure(object, [SELF] { reservedTickets = 0; });
}

void GachaWidget::OnClickRefresh() {
    if (!UIManager::Instance().IsTutorialMode() && !IsRunning()) RequestBoard();
}

// ---- the prize history

void GachaWidget::UpdateNoti() {
    if (historyScroll->IsDragged() || historyScroll->Momentum() != Vec3()) return; // a new line would shift the others
    auto picks = OrEmpty(DataManager::Instance().MyAvatar->GachaNoti);
    constexpr size_t most = 30;
    std::vector<Ref<Orvo::GachaChangePick>> latest; // newest first
    // The newest pick is at the end of the list. With 45 picks this takes indexes 44 down to 15;
    // with an empty list the test fails before anything is read.
    for (size_t at = picks.size(); at-- > 0 && latest.size() < most;) latest.push_back(picks[at]);
    history->Fill(latest, [](Ptr<SceneObject> cell, auto& pick) { cell->Get<GachaHistorySlot>()->UpdateSlot(*pick); });
}

// ---- opening and closing

void GachaWidget::OnEndExpand() {
    PopupBaseType1::OnEndExpand();
    SoundManager::Instance().PlayTheme(Ptr(this), "BGM-Gacha", /*volume=*/0.3f);
    btnClose->SetActive(true);
    PlayIdleLights();
}

void GachaWidget::OnEndShrink() {
    PopupBaseType1::OnEndShrink();
    SoundManager::Instance().EndTheme(Ptr(this));
}

void GachaWidget::OnDestroy() { // if the light is still running, the HUD shows the prize now
    // The exchange clears the field as it hands the prize over, so the same prize can't be passed
    // on twice from here.
    if (assetArgs) JobHelper::Push(Jobs::ApplyAssets(std::exchange(assetArgs, nullptr)));
    PopupBaseType1::OnDestroy();
}

void GachaWidget::OnClickGuide() {
    if (IsExpanded()) WidgetManager::Instance().Show<TooltipGacha>();
}

void GachaWidget::OnClickClose() {
    if (IsRunning()) return;
    // The guide is a widget of its own and would otherwise stay open without the machine.
    WidgetManager::Instance().Hide(TooltipGacha::Id);
    PopupBaseType1::OnClickClose();
}
