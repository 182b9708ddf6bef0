/*
 * Shows the order that is selected in RaceOrdersView and carries out what the player chooses to do
 * with it. Show keeps the box or task, fills in the details and picks the buttons, and the click
 * handlers later act on what it kept. Requests go out only after taking the lock that the screen
 * shares, so a second click does nothing while one is running. After most responses the view
 * doesn't change itself but asks RaceOrdersView to update or to select the player's task.
 * Questions to the player stay open while the data can change, so handlers check again after the
 * answer.
 */
#include "features/guild/race/race_side_view.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/race/race_order_words.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/table.h"
#include "requests/guild/guild_race_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/pictures/race_order_picture.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RaceSideView, Component, (),
    (OnClickJoin, OnClickStart, OnClickDiscard, OnClickSkip, OnClickShortCut, OnClickDrop, OnClickFail, OnClickRefill))

static MyAvatarData& MeInRace() { return *DataManager::Instance().MyAvatar; }
static RaceKey KeyOfRace() { return MeInRace().GuildRace->CurrentRaceKey(); }

Ref<LockableBase> RaceSideView::LockOfRequests() const { return WidgetBase::RequestLockOf(object); }
Ptr<RaceOrdersView> RaceSideView::Orders() const { return object->GetInParents<RaceOrdersView>(); }

// ---- the view

static std::string TimeLeftUntil(DateTime moment) {
    // Stops at zero, so that a moment that has just passed doesn't show as a negative time.
    return StringUtil::GetShortTimeSpanString(std::max(moment - ServerClock->Now(), TimeSpan()));
}

// Hides all optional parts first, and the branch that applies turns on what it needs. A race that
// isn't opened comes before any selection, and a task comes before a box.
void RaceSideView::Show(Ref<Orvo::GuildRaceOrderBox> shownBox, Ref<Orvo::GuildRaceOrderTask> shownTask) {
    box = shownBox;
    task = shownTask;
    words->SetActive(false);
    timeRow->SetActive(false);
    order->SetActive(false);
    hourglass->SetActive(false);
    UpdateTokens();
    Buttons offered;
    if (GuildRaceWidget::Current()->Phase() == RacePhase::NotOpened) {
        ShowWords("GuildRace_Explain_Join");
        offered = {"Join"};
    } else if (task)
        offered = ShowTask();
    else if (box)
        offered = ShowBox();
    else
        ShowWords("GuildRace_Explain_Orders");
    // Calls SetActive only once for each button, because a button that is disabled in between forgets that it has
    // already asked whether to pay.
    for (auto& button : buttons->Children()) button->SetActive(std::ranges::count(offered, button->name) > 0);
}

void RaceSideView::ShowWords(const char* textKey) {
    words->SetActive(true);
    words->text = StringUtil::GetUIString(textKey);
}

static int RefillPrice() {
    return GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildRaceExtraOrderTokenCostCrystal);
}

// Without a race or its league row there is nothing to count, so the whole row is hidden.
void RaceSideView::UpdateTokens() {
    auto& race = *MeInRace().GuildRace;
    auto league = race.RaceData ? Row<Blueprint::GuildRaceLeague>(race.League()) : nullptr;
    auto mine = MeInRace().AvatarGuildRaceToken;
    tokens->SetActive(bool(league));
    if (!league) return;
    // A player without token data yet has taken no order, so they have the league's full count.
    const int left = mine ? mine->RaceTokenCount : league->OrderCount;
    // The refill price takes the place of the count only when no token is left and an extra one
    // can still be bought. With 0 left and no extra ones, the count stays and shows 0.
    const bool canRefill = left < 1 && mine->RaceExtraTokenCount > 0;
    tokensLeft->SetActive(!canRefill);
    refillPrice->SetActive(canRefill);
    tokenCount->text = StringUtil::GetUIString("GuildRace_TokensLeft", Format("{0}/{1}", left, league->OrderCount));
    // Set only when the price differs, so that showing the same state again leaves the price view
    // alone.
    if (refillPrice->Price() != TItem::Crystals(RefillPrice())) refillPrice->Set(TItem::Crystals(RefillPrice()));
}

// Fills every field with the values of the order itself. ShowBox and ShowTask replace some of them
// afterwards, such as the time, the count or the name, so they must call this first.
void RaceSideView::ShowOrder(const Blueprint::GuildRaceOrder& shownOrder) {
    order->SetActive(true);
    timeRow->SetActive(true);
    icon->texture = PictureOfRaceOrder(shownOrder);
    desc->text = DescribeRaceOrder(shownOrder);
    count->text = ToNumberString(shownOrder.ActionParam2);
    exp->text = ToNumberString(shownOrder.GuildExp);
    point->text = ToNumberString(shownOrder.OrderScore);
    time->text = shownOrder.TimeLimitMinute ? StringUtil::GetFullTimeSpanString(Minutes(shownOrder.TimeLimitMinute))
                                            : StringUtil::GetUIString("GuildRace_Mission_Limitless");
    userName->text = "";
}

RaceSideView::Buttons RaceSideView::ShowBox() {
    auto row = Row<Blueprint::GuildRaceOrder>(box->OrderRef);
    if (!row) return {};
    // CreateAt is when the order becomes available. Until then its details stay hidden, and the
    // only choice is to pay for the rest of the pause.
    if (box->CreateAt > ServerClock->Now()) {
        hourglass->SetActive(true);
        timeRow->SetActive(true);
        time->text = TimeLeftUntil(box->CreateAt);
        auto price = TItem::Crystals(DataHelper::CalcCrystalOnSkipGuildRaceOrder(box->CreateAt));
        if (skipPrice->Price() != price) skipPrice->Set(price);
        return {"Skip"};
    }
    ShowOrder(*row);
    // WhyNotTake returns null if the order can be taken, otherwise the key of the text that
    // OnClickStart shows as an alert.
    start->enableButton = !MeInRace().GuildRace->WhyNotTake(*box);
    auto turn = MeInRace().GuildRace->GetCurrentGuildRaceSchedule();
    // The race may end before the time limit does. With a limit of 120 minutes and 90 minutes left
    // in the race, this text replaces the limit.
    if (turn && row->TimeLimitMinute && turn->EndAt - ServerClock->Now() < Minutes(row->TimeLimitMinute))
        time->text = StringUtil::GetUIString("GuildRace_TXT_TimeLimit");
    if (GuildData::Mine()->ImManager(Orvo::GuildMemberGrade::Normal)) return {"Start", "Discard"};
    return {"Start"};
}

// A task of another member shows only their name and the order, without buttons. The player's own
// task also shows progress and the time left.
RaceSideView::Buttons RaceSideView::ShowTask() {
    auto row = Row<Blueprint::GuildRaceOrder>(task->OrderRef);
    if (!row) return {};
    ShowOrder(*row);
    if (!IsMe(task->MemberId)) {
        auto member = GuildData::Mine()->GetMember(task->MemberId);
        userName->text = member ? std::string(member->Nickname) : "";
        return {};
    }
    // Prefers the progress in the player's own data, and uses the guild's copy of the task only if
    // the player's has no such task.
    auto mine = MeInRace().AvatarGuildRaceOrder->GetTaskOrder(task->TaskNo);
    const int done = mine ? mine->TaskValue : task->TaskValue;
    // A limit of 0 means no limit, and then ExpireAt is ignored.
    const bool hasExpired = row->TimeLimitMinute && task->ExpireAt <= ServerClock->Now();
    count->text = Format("{0}/{1}", done, row->ActionParam2);
    if (row->TimeLimitMinute) time->text = hasExpired ? "-" : TimeLeftUntil(task->ExpireAt);
    // Checked before the time limit, so a task that is fulfilled never offers "Fail", even when
    // its time is over.
    if (done >= row->ActionParam2) return {}; // no buttons: the reward is collected automatically
    if (hasExpired) return {"Fail"};
    return {"ShortCut", "Drop"};
}

// ---- the race, and tokens

void RaceSideView::OnClickJoin() {
    if (LockOfRequests()->TryLock())
        NetworkHelper::SendGuildRaceOpen(KeyOfRace())->Unlock(LockOfRequests())->Then(object, [SELF] {
            // Opening the race changes the phase for the whole screen, so the layout is reset
            // rather than just this view.
            object->GetInParents<GuildRaceWidget>()->ResetLayout();
        });
}

void RaceSideView::OnClickRefill() {
    // Comes before TryLock. Returning after it would leave the lock held, with no request to
    // release it.
    if (!TItem::Crystals(RefillPrice()).PlayerHasEnough()) return Screens::ShowDiamondShopWidget();
    if (LockOfRequests()->TryLock())
        NetworkHelper::SendAvatarGuildRaceOrderTokenAdd()->Unlock(LockOfRequests())->Then(object, [SELF] {
            Orders()->UpdateView();
        });
}

// ---- a box

static void RefuseOrder(const char* textKey) {
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, textKey);
}

// The player can close the screen while the question is open. In that case "Yes" does nothing,
// because onYes works on the screen's views.
static void AskAboutOrder(const std::string& question, Action<> onYes, bool destroys = false) {
    auto ask = destroys ? MessageWidget::AskToDestroy : MessageWidget::Ask;
    ask("", question, [onYes](MessageWidget::Result answer) {
        if (answer == MessageWidget::Result::Yes && GuildRaceWidget::Current()) onYes();
    });
}

// Recognizes the order by its CreateAt, copied when the question opens. If another member takes or
// discards the order meanwhile, or the selection moves to a task, the comparison fails and onYes
// isn't called.
void RaceSideView::AskAboutBox(const std::string& question, Action<> onYes) {
    AskAboutOrder(question, [SELF, createAt = box->CreateAt, onYes] {
        if (!box || box->CreateAt != createAt) return RefuseOrder("GuildRace_Alert_MissionError");
        onYes();
    });
}

void RaceSideView::OnClickStart() {
    if (!box) return;
    // Asked again on the click, because the answer can have changed since ShowBox set the button.
    if (auto* alert = MeInRace().GuildRace->WhyNotTake(*box)) return RefuseOrder(alert);
    AskAboutBox(StringUtil::GetUIString("GuildRace_ConfirmToSelect"), [SELF] { TakeOrder(); });
}

// Needs a box. AskAboutBox makes sure of that just before it calls this.
void RaceSideView::TakeOrder() {
    if (!LockOfRequests()->TryLock()) return;
    NetworkHelper::SendGuildRaceOrderBoxOpen(KeyOfRace(), box->BoxNo)
        ->Unlock(LockOfRequests())
        ->Then(object, [SELF, orderRef = box->OrderRef](std::string result) {
            // Selects the task whatever the result is, so that the view shows the current state.
            // The card flies only on success, and after the selection, because it heads for the
            // first task in the list.
            Orders()->SelectOwnTask();
            if (result == "Success") FlyCardToTasks(orderRef);
        });
}

void RaceSideView::FlyCardToTasks(int32_t orderRef) { // shows the order's card flying to the list of tasks
    auto card = Magnet::Spawn<MagnetGuildRaceTask>(order);
    card->targetObj = Orders()->FirstTask();
    card->UpdateView(orderRef);
    card->PlayEffect();
}

void RaceSideView::OnClickDiscard() {
    if (!box) return;
    const int pause = GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildRaceOrderCoolTimeMinute);
    // The lock is taken only after "Yes", so an open question doesn't block the screen's other
    // requests.
    AskAboutBox(StringUtil::GetUIString("GuildRace_ConfirmToDeleteMission", std::to_string(pause)), [SELF] {
        if (LockOfRequests()->TryLock())
            NetworkHelper::SendGuildRaceOrderBoxClose(KeyOfRace(), box->BoxNo)
                ->Unlock(LockOfRequests())
                ->Then(object, [SELF] { Orders()->UpdateView(); }); // shows the pause that the slot has now
    });
}

void RaceSideView::OnClickSkip() {
    if (!box) return;
    if (box->CreateAt <= ServerClock->Now()) return Orders()->UpdateView(); // the pause has just ended on its own
    // Calculated anew at the click, because the price depends on the time left and the one on the
    // button may be older. The same number is checked against the player's crystals and sent.
    const int price = DataHelper::CalcCrystalOnSkipGuildRaceOrder(box->CreateAt);
    if (!TItem::Crystals(price).PlayerHasEnough()) return Screens::ShowDiamondShopWidget();
    if (LockOfRequests()->TryLock())
        NetworkHelper::SendGuildRaceOrderBoxCoolTimeSkip(KeyOfRace(), box->BoxNo, price)
            ->Unlock(LockOfRequests())
            ->Then(object, [SELF](std::string result) {
                // With this result the whole screen closes instead of being updated.
                if (result == "BadOrderBoxCreateAt") return object->GetInParents<GuildRaceWidget>()->OnClickClose();
                Orders()->UpdateView();
            });
}

// ---- the player's task

void RaceSideView::OnClickShortCut() {
    // Looks up the order before leaving the screen, because the task belongs to this view.
    auto row = task ? Row<Blueprint::GuildRaceOrder>(task->OrderRef) : nullptr;
    UIManager::Instance().ChangeToBasicState();
    if (row) GoToRaceOrderTarget(*row);
}

void RaceSideView::OnClickDrop() {
    auto drop = [SELF] {
        // The task is checked after the answer, because the selection can have been cleared while
        // the question was open.
        if (task && LockOfRequests()->TryLock())
            NetworkHelper::SendGuildRaceOrderTaskDrop(KeyOfRace(), task->TaskNo)
                ->Unlock(LockOfRequests())
                ->Then(object, [SELF] { Orders()->SelectOwnTask(); });
    };
    AskAboutOrder(StringUtil::GetUIString("GuildRace_ConfirmToDelete"), drop, /*destroys=*/true);
}

// Asks no question, unlike OnClickDrop: ShowTask offers this button only when the time is over, so
// there is nothing left to lose.
void RaceSideView::OnClickFail() {
    if (task && LockOfRequests()->TryLock())
        NetworkHelper::SendGuildRaceOrderTaskClose(KeyOfRace(), task->TaskNo, /*expFxID=*/0, /*scoreFxID=*/0)
            ->Unlock(LockOfRequests())
            ->Then(object, [SELF] { Orders()->SelectOwnTask(); });
}
