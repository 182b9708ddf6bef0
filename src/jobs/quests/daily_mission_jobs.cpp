/*
 * Applies daily mission changes to the player's own mission and keeps a request for the next
 * mission scheduled. An add replaces the mission and runs DailyMissionAddJob, which sets a timer
 * for the expiry time and then asks the server again, so that the next add closes the circle. The
 * other changes edit the current mission in place. Nothing is applied or requested outside the
 * player's own town.
 */
#include "jobs/quests/daily_mission_jobs.h"
#include "core/events/timer_manager.h"
#include "core/jobs/job_helper.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/missions/mission_center_widget.h"
#include "protocol/achievement.h"
#include "protocol/lookup.h"
#include "requests/quests/daily_mission_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

static void ApplyDailyMission(Ref<DailyMission> newMission) {
    // A null mission becomes a new one. The local variable and the avatar's member refer to the
    // same object, so the line list set below is the avatar's too.
    auto mission = DataManager::Instance().MyAvatar->DailyMission = OrNew(newMission);
    mission->LineList = OrEmpty(mission->LineList);
    if (!mission->LineList.empty()) JobHelper::Run(DailyMissionAddJob()); // an empty list would cause endless requests
}

void ApplyDailyMissionChange(List<Ref<DailyMissionChangeBase>> changes) {
    if (!DataManager::Instance().IsInMyTown()) return;
    bool refresh = false;
    for (auto& change : changes) {
        // Read again for each change, because an add earlier in the list replaces the mission
        // object.
        auto mission = DataManager::Instance().MyAvatar->DailyMission;
        auto lineOf = [&](int32_t ref) {
            return FindBy(mission->LineList, &DailyMissionLine::DailyMissionLineRef, ref);
        };
        if (auto add = change->DailyMissionChangeAdd) {
            ApplyDailyMission(add->NewDailyMission);
            refresh = true;
        } else if (auto state = change->DailyMissionChangeLineState) {
            // A line that isn't found is skipped, but the points are still stored.
            if (auto line = lineOf(state->DailyMissionLineRef)) line->LineState = state->LineState;
            mission->MissionPoint = state->MissionPoint;
            refresh = state->LineState != DailyMissionLineState::Closed; // the screen itself updates a collected line
        } else if (auto value = change->DailyMissionChangeLineValue) {
            if (auto line = lineOf(value->DailyMissionLineRef)) line->LineValue = value->LineValue;
            refresh = true;
        } else if (auto step = change->DailyMissionChangeStepState) {
            mission->RewardedStepRef = step->RewardedStepRef;
            refresh = true;
        }
    }
    if (!refresh) return;
    WidgetManager::Instance().TryWith<MissionCenterWidget>([](auto screen) { screen->SetupView(); });
    MainHUDWidget::SetDirtyNewIcon();
}

Routine DailyMissionAddJob() {
    auto me = DataManager::Instance().MyAvatar;
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::MissionCenter)) co_return;
    if (!DataManager::Instance().IsInMyTown()) co_return;
    // Without lines there is no running mission to wait for, so one is requested at once.
    if (Count(me->DailyMission->LineList) == 0) {
        NetworkHelper::SendDailyMissionAdd();
        co_return;
    }
    TimerManager::Instance().LazyRunAt(me->DailyMission->ExpireAt, Action<>([] {
        // Checked again, because the player can have left the town between the scheduling and the
        // expiry.
        if (DataManager::Instance().IsInMyTown()) NetworkHelper::SendDailyMissionAdd();
    }));
}
}
