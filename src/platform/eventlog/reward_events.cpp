/*
 * These two reward events gather data before they build an ActionLog: one turns a ticket list into
 * sets of pairs, the other takes the player's mission points from DataManager.
 */
#include "platform/eventlog/reward_events.h"
#include "protocol/achievement.h"
#include "protocol/mail.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace Analytics {
void OnFameReward(int32_t fameRef, float diaBonusForPayment, List<Ref<Orvo::RewardItem>> tickets) {
    std::vector<EventPairs> sets;
    // A null list is allowed and leaves sets empty; tickets with counts 2 and 5 give two sets.
    if (tickets)
        for (auto& ticket : tickets) sets.push_back({{Key::TicketRef, ticket->ItemRef}, {Key::Count, ticket->Count}});
    ActionLog(Source::FameReward)
        .Record({{Key::FameRef, fameRef}, {Key::DiaBonusForPayment, diaBonusForPayment}}, sets);
}

void OnDailyMissionLineRewardCollect(int32_t lineRef, Ref<AssetArgs> assets) {
    // The points are read during the call, so MyAvatar and its DailyMission must exist by then.
    int32_t points = DataManager::Instance().MyAvatar->DailyMission->MissionPoint;
    ActionLog(Source::DailyMissionLineRewardCollect)
        .Record({{Key::DailyMissionLineRef, lineRef}, {Key::Point, points}})
        .Tag(Key::DailyMissionLineRef, lineRef)
        .OnAssetChanged(assets);
}
}
