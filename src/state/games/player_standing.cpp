/*
 * Finds the game that a player is taking part in, with the score and rank to show for it, or
 * returns an empty standing. The pond is asked first and the lemur game only if the pond gives
 * nothing, so the pond wins for a player in both.
 */
#include "state/games/player_standing.h"
#include "core/config/game_config.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

static PlayerStanding StandingAtPond(const TownData& town, int64_t avatarID) {
    if (!town.IsMainArea() || !town.PondFishing->IsStarted()) return {};
    // The rank is the position in PlayerList, which therefore has to be sorted already, best
    // first.
    for (int rank = 1; auto& player : town.PondFishing->Contest.Get()->PlayerList) {
        int weight = player->CalcTotalWeight();
        if (player->PlayerID == avatarID && weight > 0)
            return {.game = PlayerStanding::Game::PondFishing, .score = weight, .rank = rank};
        ++rank;
    }
    return {};
}

static PlayerStanding StandingInLemurGame(const TownData& town, int64_t avatarID) {
    using enum LemurGameState;
    auto& game = *town.LemurGame;
    auto player = game.FindPlayer(avatarID);
    // Once play has ended, the standing disappears, even while the reward can still be collected.
    bool isOn = game.State == Joinable || game.State == Ready || game.State == Playing;
    if (!player || !isOn) return {};
    // RankPlayers leaves an old rank in place for players without a score, so it is replaced by 0
    // below.
    int score = player->TotalScore;
    return {.game = PlayerStanding::Game::LemurGame,
        .isGuest = avatarID != DataManager::Instance().Resident->ID,
        .score = score,
        .rank = score > 0 ? player->Rank.Get() : 0};
}

PlayerStanding PlayerStanding::Of(int64_t avatarID) {
    auto town = DataManager::Instance().Town;
    if (!town) return {};
    PlayerStanding atPond = StandingAtPond(*town, avatarID);
    return atPond.game == Game::None ? StandingInLemurGame(*town, avatarID) : atPond;
}
