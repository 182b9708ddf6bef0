/*
 * Shows the orders on the board, the tasks at work and the player's own log, with one selected
 * entry at the side. The selection is a pair, boxNo and taskNo, of which at most one is set; 0
 * means none. Refresh() redraws the lists of tasks, while Update() redraws the boxes and the side
 * once a second, because a box may open as time passes. Refresh() also starts CollectTaskReward()
 * when the player's task is fulfilled, which asks the server to close the task and then selects
 * anew.
 */
#include "features/guild/race/race_orders_view.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/touch_box.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/race/race_order_words.h"
#include "features/rewards/asset_changeset_manager.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_race_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "ui/framework/pictures/race_order_picture.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RaceOrdersView, Component)
COMPONENT(RaceBoxSlot, Component, (), (OnClickOrder))
COMPONENT(RaceTaskSlot, Component, (), (OnClickTask))

static GuildRaceData& RaceOfOrders() { return *DataManager::Instance().MyAvatar->GuildRace; }
static int64_t MyRacerID() { return DataManager::Instance().MyAvatarID; }

static List<Ref<Orvo::GuildRaceOrderBox>> BoxesOnBoard() {
    auto race = RaceOfOrders().RaceData;
    return OrEmpty(race ? race->RaceOrderBoxList : nullptr);
}

// ---- the selection

void RaceOrdersView::SelectBox(int16_t no) {
    boxNo = no;
    taskNo = 0;
    UpdateView();
}

void RaceOrdersView::SelectTask(int32_t no) {
    boxNo = 0;
    taskNo = no;
    UpdateView();
}

void RaceOrdersView::SelectOwnTask() {
    if (auto mine = RaceOfOrders().GetRaceOrderTaskOfMember(MyRacerID())) return SelectTask(mine->TaskNo);
    // boxNo stays, so a box that the player has chosen remains selected.
    taskNo = 0;
    UpdateView();
}

void RaceOrdersView::OnEnable() {
    GuildPanel::OnEnable();
    // SelectOwnTask() clears this only if the player has a task.
    boxNo = 0;
    SelectOwnTask();
}

// Without tasks the list itself serves, so that reward effects have a place to start from.
Ptr<SceneObject> RaceOrdersView::FirstTask() const { return tasks->Count() > 0 ? tasks->Cell(0) : Ptr(tasks->object); }

// ---- the lists

void RaceOrdersView::Update() {
    GuildPanel::Update();
    const int64_t second = int64_t((ServerClock->Now() - DateTime()).Seconds());
    if (std::exchange(shownSecond, second) == second) return;
    ShowBoxes(); // the pause before a new order may be over
    side->Show(RaceOfOrders().GetRaceOrderBox(boxNo), RaceOfOrders().GetRaceOrderTask(taskNo));
}

void RaceOrdersView::Refresh() {
    if (!RaceOfOrders().GetRaceOrderTask(taskNo)) taskNo = 0; // another member's task may get the same number later
    ShowTasks();
    ShowOwnTasks();
    // Makes the next Update() see a new second, so the boxes and the side follow at once instead
    // of up to a second later.
    shownSecond = 0;
    CollectRewardIfFulfilled();
}

void RaceOrdersView::ShowBoxes() {
    auto onBoard = BoxesOnBoard();
    const int places = GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildRaceOrderListCount);
    boxes->SetCellCount(size_t(places));
    for (size_t i = 0; i < size_t(places); ++i) {
        // Places beyond the end of the list get null and show as waiting: with 9 places and 7
        // boxes, the last two.
        auto box = i < size_t(Count(onBoard)) ? onBoard[i] : nullptr;
        boxes->Cell(i)->Get<RaceBoxSlot>()->Show(box, box && box->BoxNo == boxNo);
    }
}

void RaceOrdersView::ShowTasks() {
    auto race = RaceOfOrders().RaceData;
    std::vector<Ref<Orvo::GuildRaceOrderTask>> atWork;
    // RaceTaskSlot::Show() relies on the member being in the guild, so tasks of people who have
    // left must be dropped here.
    for (auto& task : OrEmpty(race ? race->RaceOrderTaskList : nullptr))
        if (task->State == Orvo::GuildRaceOrderTaskState::Accept && GuildData::Mine()->GetMember(task->MemberId))
            atWork.push_back(task);
    // Brings the player's own task to the front; the others keep their order.
    std::ranges::stable_partition(atWork, [](auto& task) { return task->MemberId == MyRacerID(); });
    tasks->Fill(atWork, [chosen = taskNo](Ptr<SceneObject> cell, auto& task) {
        cell->Get<RaceTaskSlot>()->Show(task, task->TaskNo == chosen);
    });
}

static const char* SpriteOf(RaceOrderTaskState state) {
    switch (state) {
    case RaceOrderTaskState::Accept: return "IcClock";
    case RaceOrderTaskState::Drop: return "IcTrash";
    case RaceOrderTaskState::Close: return "IcCheck";
    default: return "IcWrong";
    }
}

static void ShowOwnTask(Ptr<SceneObject> line, const AvatarGuildRaceOrderTaskData& task) {
    auto order = Row<Blueprint::GuildRaceOrder>(task.OrderRef);
    if (!order) return;
    line->Find("Icon")->Get<TextureView>()->texture = PictureOfRaceOrder(*order);
    line->Find("Text")->Get<TextLabel>()->text =
        StringUtil::GetUIString("GuildRace_OrderCount", DescribeRaceOrder(*order), ToNumberString(order->ActionParam2));
    line->Find("Point/Label")->Get<TextLabel>()->text = ToNumberString(order->OrderScore);
    line->Find("State")->Get<SpriteView>()->spriteName = SpriteOf(task.State);
}

void RaceOrdersView::ShowOwnTasks() { // the current task first, then the latest ones
    auto own = DataManager::Instance().MyAvatar->AvatarGuildRaceOrder->TaskList;
    // Tasks 1, 2 and 3 with 2 still accepted become 3, 2, 1 here and then 2, 3, 1.
    std::ranges::reverse(own);
    std::ranges::stable_partition(own, [](auto& task) { return task->State == RaceOrderTaskState::Accept; });
    log->Fill(own, [SELF](Ptr<SceneObject> line, auto& task) {
        ShowOwnTask(line, *task);
        line->Get<TouchBox>()->SetEnabled(task->State == RaceOrderTaskState::Accept);
        line->Get<PushButton>()->onClick = [SELF] { SelectOwnTask(); };
    });
}

// ---- the player's task is done

static Ref<Blueprint::GuildRaceOrder> FulfilledOrder() { // null: the player has no task, or hasn't finished it
    auto mine = DataManager::Instance().MyAvatar->AvatarGuildRaceOrder->GetActiveTaskOrder();
    auto order = mine ? Row<Blueprint::GuildRaceOrder>(mine->OrderRef) : nullptr;
    // ActionParam2 is the amount to reach, so 20 of 20 is enough.
    return order && mine->TaskValue >= order->ActionParam2 ? order : nullptr;
}

void RaceOrdersView::CollectRewardIfFulfilled() {
    auto mine = RaceOfOrders().GetRaceOrderTaskOfMember(MyRacerID());
    // Refresh() can run again before the server has answered; collectedTaskNo keeps a task that
    // was sent from being sent twice.
    if (mine && FulfilledOrder() && collectedTaskNo != mine->TaskNo) StartRoutine(CollectTaskReward(mine->TaskNo));
}

Routine RaceOrdersView::CollectTaskReward(int32_t doneTaskNo) {
    YIELD(WaitForSeconds(0.6f)); // gives the player time to see which task is done
    auto requests = WidgetBase::RequestLockOf(object);
    while (requests->IsLocked()) YIELD();
    // Asked again, because the task may have been dropped or closed during the waits above.
    auto order = FulfilledOrder();
    if (!order || !RaceOfOrders().GetRaceOrderTask(doneTaskNo)) co_return;
    if (std::exchange(collectedTaskNo, doneTaskNo) == doneTaskNo) co_return; // the routine was started twice
    auto& flights = AssetChangesetManager::Instance();
    // The effects start before the request goes out, and the values they return are sent with it.
    const int64_t exp = flights.PlayRewardEffectGuildExp(FirstTask(), order->GuildExp);
    const int64_t points = flights.PlayRewardEffectGuildRacePoint(
        FirstTask(), GuildRaceWidget::Current()->ScoreLabel(), order->OrderScore);
    // Nothing yields between the waiting loop and this line, so no other routine gets a turn to
    // take the lock first.
    requests->TryLock();
    NetworkHelper::SendGuildRaceOrderTaskClose(RaceOfOrders().CurrentRaceKey(), doneTaskNo, exp, points)
        ->Unlock(requests)
        ->Then(object, [SELF] { SelectOwnTask(); });
}

// ---- the cells

void RaceBoxSlot::Show(Ref<Orvo::GuildRaceOrderBox> shownBox, bool isSelected) {
    box = shownBox;
    auto order = box ? Row<Blueprint::GuildRaceOrder>(box->OrderRef) : nullptr;
    // A box can be on the board before its order opens: until CreateAt it shows as waiting, and
    // the redraw in each second turns it over. An empty place or an unknown order waits too.
    const bool isOpen = order && box->CreateAt <= ServerClock->Now();
    selected->SetActive(isSelected);
    ready->SetActive(isOpen);
    waiting->SetActive(!isOpen);
    if (!isOpen) return;
    // WhyNotChoose() gives the key of an alert, or null if the order can be taken, so any reason
    // greys the picture and shows the level.
    const bool isLocked = RaceOfOrders().WhyNotChoose(*box);
    icon->texture = PictureOfRaceOrder(*order);
    icon->gray = isLocked;
    point->text = ToNumberString(order->OrderScore);
    level->SetActive(isLocked);
    level->text = StringUtil::GetLevel(order->LevLimit);
}

void RaceBoxSlot::OnClickOrder() {
    if (!box) return;
    // Asked again at the tap, as the answer may have changed since the cell was drawn.
    if (auto* alert = RaceOfOrders().WhyNotChoose(*box))
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, alert);
    object->GetInParents<RaceOrdersView>()->SelectBox(box->BoxNo);
}

void RaceTaskSlot::Show(Ref<Orvo::GuildRaceOrderTask> shownTask, bool isSelected) {
    // Keeps the number, not the task, because SelectTask() takes a number and the task is looked
    // up anew in the current race.
    taskNo = shownTask->TaskNo;
    selected->SetActive(isSelected);
    auto member = GuildData::Mine()->GetMember(shownTask->MemberId);
    portrait->SetHead(member->MemberId, member->MemberHead);
    userName->text = member->Nickname;
    auto order = Row<Blueprint::GuildRaceOrder>(shownTask->OrderRef);
    if (!order) return;
    icon->texture = PictureOfRaceOrder(*order);
    point->text = ToNumberString(order->OrderScore);
}

void RaceTaskSlot::OnClickTask() { object->GetInParents<RaceOrdersView>()->SelectTask(taskNo); }
