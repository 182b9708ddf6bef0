/*
 * Works out the phase of the race from the schedule, the server clock and the race data, and lays
 * out the screen for it. ResetLayout() runs UpdatePhase() first, since the phase limits the tab
 * that ShowCurrentTab() may open. OnFrame() then counts down to the end of the phase and hands
 * over to OnPhaseEnded(), which picks a new layout or drops raceSchedule. A null raceSchedule
 * makes the next OnFrame() close the screen.
 */
#include "features/guild/race/guild_race_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/race/guild_race_reward_widget.h"
#include "features/guild/race/race_lists.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "state/lockable_base.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GuildRaceWidget, PopupBaseType1, (), (OnClickTab, UpdateGuildRaceScore))

static GuildRaceData& RaceOnScreen() { return *DataManager::Instance().MyAvatar->GuildRace; }

// The race data and the player's own task go together, otherwise a task of the old race would stay
// beside a new one.
static void ForgetRace() {
    RaceOnScreen().ClearRaceData();
    DataManager::Instance().MyAvatar->AvatarGuildRaceOrder->ResetOrderTask();
}

Ptr<GuildRaceWidget> GuildRaceWidget::Current() { return WidgetManager::Instance().Get<GuildRaceWidget>(); }

void GuildRaceWidget::OnSetupView() { waitPanel->Bind(requests->Lock.AsStream()); }

// ---- the phase

bool GuildRaceWidget::UpdatePhase() {
    auto& race = RaceOnScreen();
    auto me = GuildData::Mine()->MyMember();
    raceSchedule = me ? race.GetCurrentGuildRaceSchedule() : nullptr;
    if (!raceSchedule) return false;
    // Must come before the phase is chosen: data left from an earlier turn would make a race that
    // hasn't been opened look like Racing.
    if (race.RaceData && race.RaceData->TurnId != raceSchedule->TurnId) ForgetRace();
    const bool isOver = raceSchedule->EndAt <= ServerClock->Now();
    const bool hasJoinedLate = raceSchedule->StartAt < me->JoinAt;
    phase = isOver ? RacePhase::Rewards : race.RaceData ? RacePhase::Racing : RacePhase::NotOpened;
    // Late joiners wait even if the guild has race data: with StartAt 10:00 and JoinAt 10:05 the
    // phase is Waiting. A race that ended without data leads to Waiting too, as there is nothing
    // to show.
    if (!hasJoinedLate && (race.RaceData || !isOver)) return true;
    phase = RacePhase::Waiting;
    waitingText->text =
        StringUtil::GetUIString(hasJoinedLate ? "GuildRace_TXT_JoinLimit" : "GuildRace_TXT_NotRaceTime");
    // From here on the schedule is the next race, so OnFrame() counts down to its StartAt.
    raceSchedule = race.GetNextGuildRaceSchedule();
    if (raceSchedule) return true;
    race.SetGuildRaceSchedle(nullptr);
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "GuildRace_Alert_NoSchedule");
    return false;
}

void GuildRaceWidget::ResetLayout() {
    result->Hide();
    if (!UpdatePhase()) return;
    // Racing allows both tabs and keeps the current one; the other phases force the one they have.
    if (phase == RacePhase::Rewards) curTabIndex = RaceTab;
    if (phase == RacePhase::Waiting || phase == RacePhase::NotOpened) curTabIndex = MissionTab;
    ShowCurrentTab();
}

// A finished wait leads to a new layout. The other phases drop the schedule, which also keeps
// OnFrame() from coming here, and alerting, again.
void GuildRaceWidget::OnPhaseEnded() {
    if (phase == RacePhase::Waiting) return ResetLayout();
    raceSchedule = nullptr;
    if (phase == RacePhase::Rewards)
        ForgetRace();
    else
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "GuildRace_CalculateNotice");
}

void GuildRaceWidget::OnFrame() {
    if (!raceSchedule) return OnClickClose();
    const DateTime end = phase == RacePhase::Waiting   ? raceSchedule->StartAt
                         : phase == RacePhase::Rewards ? raceSchedule->RewardExpireAt
                                                       : raceSchedule->EndAt;
    if (end <= ServerClock->Now()) return OnPhaseEnded();
    const std::string timeLeft = StringUtil::GetStringRemainTime(end, /*isOverCheck=*/false);
    startTime->text = timeLeft;
    remainTime->text = phase == RacePhase::Rewards ? StringUtil::GetUIString("GuildRace_NextRace", timeLeft) : timeLeft;
}

void GuildRaceWidget::OnBeginShrink() {
    for (const char* id :
        {GuildRaceRewardWidget::Id, GuildRaceLeagueWidget::Id, GuildRaceStatisticsWidget::Id, MessageWidget::Id})
        WidgetManager::Instance().Hide(id);
}

// ---- the tabs

void GuildRaceWidget::ShowCurrentTab() {
    const bool isWaiting = phase == RacePhase::Waiting;
    tabs->Select(curTabIndex);
    info->SetActive(!isWaiting);
    timeHint->textID = phase == RacePhase::Rewards ? "GuildRace_Des_RaceWaitTime" : "GuildRace_Des_RaceTime";
    waiting->SetActive(isWaiting);
    UpdateGuildRaceScore(); // before the track is active, otherwise the track would be filled twice
    orders->SetActive(!isWaiting && curTabIndex == MissionTab);
    track->SetActive(!isWaiting && curTabIndex == RaceTab);
    UpdateGuildMission();
    // ResetLayout() and OnClickTab() let RaceTab through in Racing and Rewards alone, so no track
    // is loaded without a race.
    if (curTabIndex == RaceTab) track->Load(result);
}

void GuildRaceWidget::OnClickTab() {
    const int wanted = tabs->Current();
    const bool hasTrack = phase == RacePhase::Racing || phase == RacePhase::Rewards;
    const bool hasOrders = phase != RacePhase::Rewards;
    if (wanted == RaceTab ? hasTrack : hasOrders) {
        curTabIndex = wanted;
        return ShowCurrentTab();
    }
    // The tab bar has already moved to the tapped tab, so a refusal has to move it back.
    tabs->Select(curTabIndex);
    WidgetManager::Instance().Alert(
        AlertMessageType::Prohibition, wanted == RaceTab ? "GuildRace_Alert_TrackTab" : "GuildRace_Alert_MissionTab");
}

void GuildRaceWidget::UpdateGuildMission() { orders->UpdateView(); }

void GuildRaceWidget::UpdateGuildRaceScore() {
    auto race = RaceOnScreen().RaceData;
    score->text = ToNumberString(race ? race->Score : 0);
    track->UpdateScore();
}
