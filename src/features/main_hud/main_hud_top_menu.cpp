/*
 * Shows the ranking, event and mission buttons and works out their badges. Show sets which buttons
 * are visible and then closes the gaps in the grid, while UpdateNewIcons asks the static IsNew
 * functions, which read the avatar's data and can be called without this component. The mission
 * button's badge also stands for uncollected rewards from invitations.
 */
#include "features/main_hud/main_hud_top_menu.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "protocol/achievement.h"
#include "protocol/friend.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/session/player_local_data.h"

COMPONENT(MainHUDTopMenu, Component)

void MainHUDTopMenu::Show(bool showsRanking, bool showsLoginEvent, bool showsMission) {
    ranking->SetActive(showsRanking);
    loginEvent->SetActive(showsLoginEvent);
    missionCenter->SetActive(showsMission);
    UpdatePosition();
    ResetFX();
}

void MainHUDTopMenu::UpdateFameIcons() {
    // If the table has no row for this fame, the icon stays as it was.
    if (auto fame = Row<Blueprint::Fame>(DataManager::Instance().MyAvatar->FameRefID))
        fameIcon->spriteName = fame->FameIcon + "_50";
}

void MainHUDTopMenu::UpdateNewIcons() {
    loginEvent->Find("New")->SetActive(IsNewEvent());
    missionCenter->Find("New")->SetActive(IsNewMission() || IsNewFbInvite());
    ranking->Find("New")->SetActive(IsNewRanking());
}

bool MainHUDTopMenu::IsNewEvent() { return AvatarEventData::IsAnyNew(); }

bool MainHUDTopMenu::IsNewMission() {
    auto mission = DataManager::Instance().MyAvatar->DailyMission;
    // Relies on step IDs that rise with the order of rewards. With 50 points and step 1 rewarded,
    // a step 2 that needs 40 points can be collected.
    for (auto [id, step] : Table<Blueprint::DailyMissionStep>())
        if (step->Point <= mission->MissionPoint && step->ID > mission->RewardedStepRef) return true;
    return std::ranges::any_of(mission->LineList, [](auto& line) {
        auto row = Row<Blueprint::DailyMissionLine>(line->DailyMissionLineRef);
        // A line whose row is missing from the table is skipped.
        return row && line->LineState != Orvo::DailyMissionLineState::Closed && line->LineValue >= row->GoalValue;
    });
}

bool MainHUDTopMenu::IsNewFbInvite() {
    auto invitations = DataManager::Instance().MyAvatar->FacebookInvitation;
    return invitations->RewardCollectCount < invitations->InvitationCount;
}

bool MainHUDTopMenu::IsNewRanking() {
    auto& data = DataManager::Instance();
    DateTime closesAt = data.Local->GetTime(PlayerLocalData::Key::Timestamp_RankingExpired);
    // DateTime() means that no closing time is stored. Once the time has passed, the flag is set
    // on the avatar, so the badge no longer depends on the timestamp.
    if (closesAt != DateTime() && closesAt < ServerClock->Now()) data.MyAvatar->IsShowRankingNewIcon = true;
    return data.MyAvatar->IsShowRankingNewIcon;
}
