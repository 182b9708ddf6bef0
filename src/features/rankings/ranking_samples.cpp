/*
 * Registers samples that open the ranking screens and popups with made-up data. For the ranking
 * screen, OpenRankings changes the local avatar's fame and installs replies to the ranking
 * requests, then switches to the screen, which asks for its data as usual. The result and reward
 * popups get their lists directly instead. The fame effect samples set the new grade on the avatar
 * and pass the old one to the widget.
 */
#include "core/game/server_clock.h"
#include "features/rankings/doddle_widget.h"
#include "features/rankings/fame_effect_widget.h"
#include "features/rankings/fame_info_widget.h"
#include "features/rankings/fame_reward_info_widget.h"
#include "features/rankings/ranking_result_widget.h"
#include "features/rankings/ranking_reward_widget.h"
#include "features/rankings/ranking_widget.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/guild_puzzle.h"
#include "protocol/ranking.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Player rankings use all the names, so the length of this array sets the number of their rows.
// Guild rankings use the first seven, and the hall of fame the first three.
static constexpr const char* rankedNames[] = {"Maple", "Oskar", "农场主 2", "Willow", "Sorrel", "Clementine", "Bo",
    "Fern", "Hazel", "Juniper", "Rowan", "Basil", "Tansy", "Yarrow"};

// The local player is second to last.
template<class Record, class Ranker, class Ranking> static Ref<Ranking> SampleRanking() {
    auto ranking = New<Ranking>();
    // Times are set relative to the server clock, so the turn is still open and the countdown runs
    // whenever the sample is started.
    ranking->TurnCloseAt = ServerClock->Now() + Hours(5);
    ranking->ExpireAt = ServerClock->Now() + Minutes(5);
    ranking->RecordList = New<List<Ref<Record>>>();
    int count = int(std::size(rankedNames));
    for (int place = 0; place < count; ++place) {
        auto record = New<Record>();
        // With 14 names this is place 12, which is shown as rank 13.
        bool isMine = place == count - 2;
        record->Rank = place + 1;
        // Integer division gives falling scores that fit the ranks: 12000, 6000, 4000 and so on
        // down to 857.
        record->Score = 12000 / (place + 1);
        // The real ID of the local player makes RankingSlot treat the row as their own. The others
        // get 40001, 50001 and so on.
        record->AvatarId = isMine ? DataManager::Instance().MyAvatarID : 40001 + place * 10000;
        record->Nickname = rankedNames[place];
        // Levels run from 30 down to 17. They have to stay above 0, because RankingSlot shows a
        // player with level 0 as unknown. More than 30 names would break this.
        record->LevelPoint = int16_t(30 - place);
        ranking->RecordList.push_back(record);
        // MyRecord is the same object as the one in the list, so the two can't disagree.
        if (isMine) ranking->MyRecord = record;
    }
    ranking->TopRanker = New<Ranker>();
    // The local player's outfit is borrowed, as no other outfit is at hand, so the top ranker
    // looks like the local player.
    ranking->TopRanker->Outfit = DataManager::Instance().MyAvatar->Appearence->GetAvatarOutfit();
    return ranking;
}

static Ref<Orvo::GuildRanking> SampleGuildRanking() {
    auto ranking = New<Orvo::GuildRanking>();
    ranking->TurnCloseAt = ServerClock->Now() + Days(3);
    ranking->RecordList = New<List<Ref<Orvo::GuildRankingRecord>>>();
    for (int place = 0; place < 7; ++place) {
        auto record = New<Orvo::GuildRankingRecord>();
        record->Rank = place + 1;
        record->Score = 5000 / (place + 1);
        record->GuildId = place + 1;
        record->GuildName = rankedNames[place];
        // The level has to exist in the guild table, otherwise RankingGuildSlot shows the guild as
        // unknown and hides its points and members.
        record->GuildLv = 1;
        record->MemberCount = int16_t(4 + place);
        ranking->RecordList.push_back(record);
    }
    return ranking;
}

static Ref<Orvo::FameHall> SampleHall(int fameRef) {
    auto hall = New<Orvo::FameHall>();
    hall->FameRef = fameRef;
    hall->ExpireAt = ServerClock->Now() + Days(3);
    hall->RecordList = New<List<Ref<Orvo::FameHallRecord>>>();
    for (int place = 0; place < 3; ++place) {
        auto record = New<Orvo::FameHallRecord>();
        // The three scores are 3000, 2550 and 2100.
        record->Score = 3000 - place * 450;
        record->AvatarId = 40001 + place * 10000;
        record->Nickname = rankedNames[place];
        record->LevelPoint = 28;
        record->Outfit = DataManager::Instance().MyAvatar->Appearence->GetAvatarOutfit();
        hall->RecordList.push_back(record);
    }
    hall->Comment = New<Orvo::FameHallComment>();
    hall->Comment->ExpireAt = ServerClock->Now() + Minutes(5);
    // The comment list is empty but not null.
    hall->Comment->CommentList = New<List<Ref<Orvo::FameHallCommentItem>>>();
    return hall;
}

static void OpenRankings(UIRankingTab tab) {
    DataManager::Instance().MyAvatar->FameRefID = 2;
    DataManager::Instance().MyAvatar->FamePoint = 140;
    // The replies are built when a request arrives, so their times count from that moment. The
    // request itself is ignored here, so every fame ranking looks the same.
    Sample::RespondTo<Orvo::FameRankingRecordReq>([](auto&) {
        auto ack = New<Orvo::FameRankingRecordAck>();
        ack->FameRanking = SampleRanking<Orvo::FameRankingRecord, Orvo::FameRankingRanker, Orvo::FameRanking>();
        return ack;
    });
    Sample::RespondTo<Orvo::RankingRecordReq>([](auto&) {
        auto ack = New<Orvo::RankingRecordAck>();
        ack->Ranking = SampleRanking<Orvo::RankingRecord, Orvo::RankingRanker, Orvo::Ranking>();
        return ack;
    });
    Sample::RespondTo<Orvo::GuildRankingRecordReq>([](auto&) {
        auto ack = New<Orvo::GuildRankingRecordAck>();
        ack->GuildRanking = SampleGuildRanking();
        return ack;
    });
    Sample::RespondTo<Orvo::FameHallRecordReq>([](auto& request) {
        auto ack = New<Orvo::FameHallRecordAck>();
        // The grade falls as the hall number rises: hall 1 gets grade 5, hall 2 gets grade 4.
        ack->Hall = SampleHall(6 - request.HallNo);
        return ack;
    });
    // The replies have to be installed before this, because the screen sends requests as soon as
    // it is set up.
    UIManager::Instance().ChangeToGUIView<RankingWidget>(
        GUIViewOption::Default, [tab](auto screen) { screen->SetMode(tab); });
}

SAMPLE("Ranking Widget") { OpenRankings(UIRankingTab::Fame); }
SAMPLE("Ranking Widget: today") { OpenRankings(UIRankingTab::DailyRanking); }
SAMPLE("Ranking Widget: guilds") { OpenRankings(UIRankingTab::Guild); }
SAMPLE("Ranking Widget: hall of fame") { OpenRankings(UIRankingTab::FameHall); }

template<class Reward> static Ref<Reward> SamplePrize(int first, int last) {
    auto prize = New<Reward>();
    prize->RankMin = first;
    prize->RankMax = last;
    // Lower ranges get fewer coins: 1000 for rank 1, 333 for ranks 2 to 3, and 100 for ranks 4 to
    // 10.
    prize->Coin = 1000 / last;
    prize->Heart = 5;
    return prize;
}

SAMPLE("RankingResult Widget") {
    auto players = New<List<Ref<Orvo::RankingResultRecord>>>();
    using enum Blueprint::RankingCategory;
    for (auto category : {TownVisitor, RaftPoint, LemurScore}) {
        auto result = New<Orvo::RankingResultRecord>();
        result->Category = category;
        // The number of the category serves as the rank, which gives each row a different place.
        result->Rank = int(category);
        // A reward is needed, because the popup leaves out records without one.
        result->RankingReward = SamplePrize<Orvo::RankingReward>(1, 5);
        // This row shows the check mark, the other two show the button.
        if (category == RaftPoint) result->RewardCollectState = Orvo::RankingRewardCollectState::Collected;
        players.push_back(result);
    }
    // The guild list may be null: the popup treats it as empty.
    WidgetManager::Instance().Show<RankingResultWidget>([=](auto popup) { popup->SetResults(players, nullptr); });
}

SAMPLE("RankingReward Widget") {
    auto prizes = New<List<Ref<Orvo::RankingReward>>>();
    for (auto [first, last] : {std::pair{1, 1}, {2, 3}, {4, 10}, {11, 20}, {21, 50}})
        prizes.push_back(SamplePrize<Orvo::RankingReward>(first, last));
    WidgetManager::Instance().Show<RankingRewardWidget>([=](auto popup) {
        popup->category = Blueprint::RankingCategory::PondFishing;
        popup->currentRewards = prizes;
        // Rank 7 falls within 4 to 10, so the third row is highlighted.
        popup->myRank = 7;
    });
}

SAMPLE("Doddle Widget") { WidgetManager::Instance().Show<DoddleWidget>(); }

// ---- fame

static void ShowNewGrade(int32_t before, int32_t now) {
    // The avatar already has the new grade when the widget opens, so the old one has to be passed
    // separately.
    DataManager::Instance().MyAvatar->FameRefID = now;
    WidgetManager::Instance().Show<FameEffectWidget>([=](auto screen) { screen->oldFameRef = before; });
}

SAMPLE("Fame Effect Widget") { ShowNewGrade(3, 4); }
SAMPLE("Fame Effect Widget: it has fallen") { ShowNewGrade(3, 2); }
SAMPLE("Fame Reward Info Widget") { WidgetManager::Instance().Show<FameRewardInfoWidget>(); }
SAMPLE("Fame Info Widget") { WidgetManager::Instance().Show<FameInfoWidget>(); }
