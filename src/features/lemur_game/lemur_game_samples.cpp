/*
 * Registers samples that open the lemur game's widgets with invented players. The widgets for a
 * running game read the shared game data, so BeginSampleLemurGame must fill it before they are
 * shown. The result screen gets its data through its own fields instead.
 */
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "features/lemur_game/lemur_game_countdown_widget.h"
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "features/lemur_game/lemur_game_my_score_widget.h"
#include "features/lemur_game/lemur_game_rank_board_widget.h"
#include "features/lemur_game/lemur_game_result_widget.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Players must be added from the highest score to the lowest, because the rank is the position in
// the list: 470 points get rank 1 and 90 points get rank 4. The total adds up to 1160.
static Ref<Orvo::LemurGameResultInfo> SampleLemurResult() {
    auto result = New<Orvo::LemurGameResultInfo>();
    result->PlayerList = New<List<Ref<Orvo::LemurGamePlayer>>>();
    auto add = [&](int64_t id, std::string name, int score) {
        auto player = New<Orvo::LemurGamePlayer>();
        player->PlayerId = id;
        player->Nickname = name;
        player->PlayerScore = score;
        player->Rank = int16_t(result->PlayerList.size() + 1);
        player->ScoreRewardHeart = 4;
        player->RankRewardFame = 20;
        result->PlayerList.push_back(player);
        result->TotalScore += score;
    };
    add(901, "Marigold", 470);
    // Uses the real avatar ID, so that the result screen finds the player's own row and rewards.
    add(DataManager::Instance().MyAvatarID, "Robin", 390);
    add(902, "Basil", 210);
    add(903, "Juniper", 90);
    return result;
}

// A negative startsIn puts the start in the past: with -15 seconds, 45 seconds of the minute
// remain.
static void BeginSampleLemurGame(TimeSpan startsIn) {
    auto result = SampleLemurResult();
    auto record = New<Orvo::LemurGame>();
    record->PlayStartAt = ServerClock->Now() + startsIn;
    record->PlayEndAt = record->PlayStartAt + Minutes(1);
    record->PlayerList = result->PlayerList;
    record->TotalScore = result->TotalScore;
    auto game = DataManager::Instance().Town->LemurGame;
    game->NewGame(record);
    // The initial order isn't meant to count as a change of the top ranks.
    game->SortRecord(/*trackTopRankChanges=*/false);
}

template<class Screen> static void ShowDuringLemurGame() {
    BeginSampleLemurGame(Seconds(-15));
    WidgetManager::Instance().Show<Screen>();
}

SAMPLE("LemurGame Countdown Widget") {
    // The countdown needs a game that hasn't begun yet.
    BeginSampleLemurGame(Seconds(30));
    WidgetManager::Instance().Show<LemurGameCountdownWidget>();
}

SAMPLE("LemurGame HUD Widget") { ShowDuringLemurGame<LemurGameHUDWidget>(); }

SAMPLE("LemurGame MyScore Widget") { ShowDuringLemurGame<LemurGameMyScoreWidget>(); }

SAMPLE("Magnet Gem") {
    // The score widget comes first because it holds the counters where gems land. The gem's ID
    // selects the counter, here the one named "3".
    ShowDuringLemurGame<LemurGameMyScoreWidget>();
    auto ruby = Row<Blueprint::LemurGem>(3);
    auto magnet = Magnet::Spawn<MagnetGem>(Vec2());
    magnet->gemRefID = ruby->ID;
    magnet->SetItemTexture(ResourceHelper::GetItemIconTextureByName(ruby->Name));
}

SAMPLE("Lemur Game Rank Board Widget") { ShowDuringLemurGame<LemurGameRankBoardWidget>(); }

SAMPLE("LemurGame Result Widget") {
    DataManager::Instance().Resident = New<ResidentData>();
    UIManager::Instance().ChangeToGUIView<LemurGameResultWidget>(GUIViewOption::Default, [](auto screen) {
        screen->GameResult = SampleLemurResult();
        // With ten minutes, the screen stays open for 9 minutes and 57 seconds before it collects
        // by itself.
        screen->RewardExpireAt = ServerClock->Now() + Minutes(10);
    });
}
