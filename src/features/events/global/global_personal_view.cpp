/*
 * Shows the player's own score in the world event, hands in goods and collects step rewards.
 * UpdateView rebuilds the view from the enclosing screen's event and the player's record in
 * MyAvatar. Goods go from OnClickSend through a confirmation to SendGoods, while a step reward
 * goes through a popup whose closing sends the request. Both requests need the screen's lock, and
 * on success they update whichever event screen is open by then.
 */
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/events/global/global_event_popups.h"
#include "features/events/global/global_event_widget.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/goal_event.h"
#include "protocol/list_search.h"
#include "requests/events/world_event_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/pictures/web_picture.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GlobalPersonalView, Component, (), (OnCountChanged, OnClickSend))

Ptr<GlobalEventWidget> GlobalPersonalView::Screen() const { return object->GetInParents<GlobalEventWidget>(); }

void GlobalPersonalView::UpdateView() {
    auto screen = Screen();
    // Comes before the check for the player's record, so the badge is refreshed even without one.
    screen->UpdateRewardBadge();
    auto event = screen->worldActionEvent;
    auto mine = DataManager::Instance().MyAvatar->AvatarWorldActionEvent;
    if (!mine) return;
    WebPicture::Show(image, event->ImageUrl);
    hint->text = event->ADText;
    const bool isDelivery = event->Action == Blueprint::WorldActionEventAction::StuffSuply;
    const bool isOver = screen->IsScoringOver();
    delivery->SetActive(isDelivery && !isOver);
    action->SetActive(!isDelivery && !isOver);
    finish->SetActive(isOver);
    hint->SetActive(!isOver);
    if (isDelivery)
        SetUpDelivery();
    else
        action->texture = ResourceHelper::GetGlobalEventTexture("WE_" + Name(event->Action));
    score->text = ToNumberString(mine->MyScore);
    ShowSteps();
}

// ---- handing in goods

void GlobalPersonalView::SetUpDelivery() {
    int goods = Screen()->worldActionEvent->Param1;
    int most = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::WorldActionEventDeliverMax);
    // Limits a single delivery: with 8 held and a limit of 5, the label shows "/5" and the spinner
    // ends at 5.
    int held = std::min(DataManager::Instance().MyAvatar->GetStuffCount(goods), most);
    item->SetItem({TItemType::Stuff, goods, 1});
    owned->text = "/" + std::to_string(held);
    count->minValue = 0;
    count->maxValue = held;
    count->SetValue(0);
    // Sets the button's state directly, whether or not SetValue reports a change.
    OnCountChanged();
}

void GlobalPersonalView::OnCountChanged() { sendButton->enableButton = count->value() > 0; }

void GlobalPersonalView::OnClickSend() {
    // This just looks at the lock. SendGoods takes it after the confirmation, so a cancelled
    // dialog holds nothing.
    if (Screen()->requests->IsLocked()) return;
    auto goods = New<Orvo::MaterialItem>();
    goods->ItemRef = item->ItemRefID;
    goods->Count = int16_t(count->value());
    WidgetManager::Instance().CropSeedConfirm({goods}, [SELF] { SendGoods(); });
}

static void UpdateOpenScreen() { // also if the player has opened the screen again before the response
    WidgetManager::Instance().TryWith<GlobalEventWidget>(
        [](auto screen) { screen->object->template GetInChildren<GlobalPersonalView>()->UpdateView(); });
}

void GlobalPersonalView::SendGoods() {
    auto requests = Screen()->requests;
    // The count is tested first, because a lock taken without a request would stay taken.
    if (count->value() < 1 || !requests->TryLock()) return;
    NetworkHelper::SupplyWorldActionEventStuff(Screen()->worldActionEvent->EventRef, int16_t(count->value()))
        ->Unlock(requests)
        ->OnSuccess(UpdateOpenScreen);
}

// ---- steps

void GlobalPersonalView::ShowSteps() {
    // Must not be null here; UpdateView checks it before it calls this method.
    auto mine = DataManager::Instance().MyAvatar->AvatarWorldActionEvent;
    std::vector<RewardTrack::Step> steps;
    for (auto& step : OrEmpty(Screen()->worldActionEvent->StepRewardList))
        steps.push_back({step->StepValue, WorldEventRewards(*step)});
    track->Show(mine->MyScore, mine->RewardStep, steps, [SELF](int step, Vec2) { CollectStepReward(step); });
}

void GlobalPersonalView::CollectStepReward(int step) {
    auto requests = Screen()->requests;
    if (requests->IsLocked()) return;
    auto event = Screen()->worldActionEvent;
    // Runs when the popup closes, perhaps after the screen has gone, so it copies the lock, the
    // event and the step instead of using the view.
    auto ask = [requests, event, step] {
        if (requests->TryLock())
            NetworkHelper::CollectWorldActionEventStepReward(event->EventRef, int16_t(step))
                ->Unlock(requests)
                ->OnSuccess(UpdateOpenScreen);
    };
    WidgetManager::Instance().Show<GlobalEventRewardWidget>([&](auto popup) {
        // Steps count from 1, so step 2 reads index 1, and the list must be in step order.
        popup->rewards = WorldEventRewards(*event->StepRewardList[size_t(step - 1)]);
        popup->closeHandler = ask;
    });
}
