/*
 * Runs the world event's screen as an advert, during the event, or for the collection of rewards.
 * The mode flags and the server clock decide which deadline counts, and OnUpdateState closes the
 * screen when it passes. OnUpdateView shows either the advert or one of two tabs, whose views read
 * the event and the mode from here.
 */
#include "features/events/global/global_event_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "protocol/goal_event.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/pictures/web_picture.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GlobalEventWidget, PopupBaseType1, (), (OnClickTab))

void GlobalEventWidget::OnStart() { worldActionEvent = DataManager::Instance().MyAvatar->WorldActionEvent; }

// The tab views take this same lock for their requests, so the panel is tied to those too.
void GlobalEventWidget::OnSetupView() { waitPanel->Bind(requests->Lock.AsStream()); }

void GlobalEventWidget::OnBeginShrink() { HUDChanges->badges = true; }

void GlobalEventWidget::OnUpdateView() {
    ShowTimeLeft();
    advert->SetActive(isADMode);
    tabBar->SetActive(!isADMode);
    personalView->SetActive(false);
    coopView->SetActive(false);
    if (isADMode) return ShowADImage();
    // Tab numbers start at 1 but the bar's indexes at 0, so CoopEventTab, which is 2, selects
    // index 1.
    tabs->Select((isCollectRewardMode ? CoopEventTab : PersonalEventTab) - 1);
    ShowCurrentTab();
}

// ---- time

bool GlobalEventWidget::IsScoringOver() const {
    return isCollectRewardMode && worldActionEvent->EndAt <= ServerClock->Now();
}

DateTime GlobalEventWidget::ModeEndsAt() const {
    if (isADMode) return worldActionEvent->StartAt;
    // If the event ended an hour ago and its rewards expire two days after the end, collect mode
    // has 47 hours left. While EndAt is still ahead, it counts down to that first.
    return IsScoringOver() ? worldActionEvent->RewardExpireAt : worldActionEvent->EndAt;
}

void GlobalEventWidget::OnUpdateState() {
    if (ServerClock->Now() < ModeEndsAt()) return ShowTimeLeft();
    if (isADMode) return OnClickClose();
    AlertAndClose(isCollectRewardMode ? "WorldAction_ExpireEvent" : "WorldAction_EndAt_Progress");
}

void GlobalEventWidget::ShowTimeLeft() {
    std::string text = StringUtil::GetShortTimeSpanString(ModeEndsAt() - ServerClock->Now());
    timeLabel->text = isADMode ? StringUtil::GetUIString("Event_Start_In", text) : text;
    timeIcon->spriteName = IsScoringOver() ? "IcGift" : "IcClock";
}

void GlobalEventWidget::AlertAndClose(const std::string& alertKey) {
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, alertKey);
    OnClickClose();
}

// ---- the advert

void GlobalEventWidget::ShowADImage() {
    advertText->text = worldActionEvent->ADText;
    // Without an image there is no callback to stop the panel, so it isn't started.
    if (worldActionEvent->ADImageUrl.empty()) return;
    waitPanel->Play();
    WebPicture::Show(advertImage, worldActionEvent->ADImageUrl, [SELF] { waitPanel->Stop(); });
}

// ---- tabs

void GlobalEventWidget::OnClickTab() { ShowCurrentTab(); }

void GlobalEventWidget::ShowCurrentTab() {
    bool isPersonal = tabs->Current() == PersonalEventTab - 1;
    personalView->SetActive(isPersonal);
    coopView->SetActive(!isPersonal);
    // The personal view refreshes the badge itself, but the coop view doesn't.
    UpdateRewardBadge();
    if (isPersonal)
        personalView->UpdateView();
    else
        coopView->UpdateView();
}

void GlobalEventWidget::UpdateRewardBadge() {
    tabs->SetBadge(PersonalEventTab - 1, DataManager::Instance().MyAvatar->IsReward());
}
