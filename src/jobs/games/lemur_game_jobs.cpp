/*
 * Writes the server's changes into the town's LemurGameData: a new game, hits, joins and start
 * times. A list is applied in order, and if it brought a new game or new times, InstallLemurGame
 * then sets the phase from the clock. Assigning State is what sets off the work of a phase. A hit
 * by the local player also sends a gem flying to the score in the UI.
 */
#include "jobs/games/lemur_game_jobs.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "jobs/changes/town_notice.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/games/lemur_gem_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "world/objects/ground_casts.h"

namespace Jobs {
using namespace Orvo;

void SetLemurGameData(Ref<LemurSchedule> schedule, Ref<LemurGame> lemurGame) {
    auto game = DataManager::Instance().Town->LemurGame;
    // In simulation mode, the game keeps the data it has, and the given schedule and game are
    // ignored.
    if (game->SimulationMode) return;
    // LastTick stands for no scheduled game; ScheduleNextGame sets no timer for it.
    game->JoinStartAt = schedule ? schedule->ScheduleAt : DateTime{DateTime::LastTick};
    game->NewGame(lemurGame);
}

Routine ApplyLemurGameSchedule(Ref<LemurSchedule> schedule) {
    DataManager::Instance().Town->LemurGame->JoinStartAt = schedule->ScheduleAt;
    co_return;
}

static void FlyGemToScore(const LemurGemData& gem) {
    constexpr Vec3 aboveTheGem{0, 4, 0};
    Vec3 ground = MathFunctions::GetRayCastPhysicPosByGridPos(
        DataManager::Instance().IsOutdoor(), gem.GridPos, LayerDef::maskForGround);
    auto magnet = Magnet::Spawn<MagnetGem>(GUIUtil::TownWorldToUIScreenPoint(ground + aboveTheGem));
    magnet->gemRefID = gem.LemurGemRef->ID;
    magnet->value = gem.LemurGemRef->HitScore;
    magnet->SetItemTexture(ResourceHelper::GetItemIconTextureByName(gem.LemurGemRef->Name));
}

static void ApplyLemurHit(LemurGameData& game, const LemurGameChangePlayerHit& hit) {
    game.TotalScore = hit.TotalScore;
    auto player = game.FindPlayer(hit.PlayerId);
    // The game's total is updated even if this player isn't known. The rest needs the player's
    // entry.
    if (!player) return;
    player->TotalScore = hit.PlayerScore;
    player->SmashedGems.Add(hit.GemNo);
    game.SortRecord(/*trackTopRankChanges=*/true);
    if (!IsMe(hit.PlayerId))
        game.OthersGemFxFire.OnNext({});
    else if (auto gem = At(game.Gems, LemurGemData::IdOf(hit.GemNo)))
        FlyGemToScore(*gem);
}

static void ApplyLemurJoin(LemurGameData& game, int64_t playerID) {
    auto avatar = At(DataManager::Instance().Avatars, playerID);
    // The nickname comes from the avatar, so without one the join is dropped.
    if (!avatar) return;
    auto player = New<LemurGamePlayer>();
    player->PlayerId = playerID;
    player->Nickname = avatar->Nickname;
    game.NewPlayer(New<LemurGamePlayerData>(player));
}

static void ApplyLemurStart(LemurGameData& game, const LemurGameChangeStart& start) {
    game.PlayStartAt = start.PlayStartAt;
    game.PlayEndAt = start.PlayEndAt;
    game.RewardStartAt = start.RewardStartAt;
    game.RewardEndAt = start.RewardEndAt;
    // The gems are only stored here. The Playing phase generates them when it begins and Gems is
    // still empty.
    game.ScheduledGems = start.GemList;
}

// If the client has missed the end of the last game, for example because the machine was asleep, goes through the
// remaining phases now. Otherwise the player would be kept in that game.
static void FinishLastGame(LemurGameData& game) {
    using enum LemurGameState;
    const LemurGameState last = game.State;
    if (last == Ready || last == Playing || last == Finished)
        for (auto missed : {Finished, Rewardable}) game.State = missed;
    game.State = None; // stops the timer, which would remove the new clover
}

Routine ApplyLemurGameChanges(List<Ref<LemurGameChangeBase>> changes) {
    auto game = DataManager::Instance().Town->LemurGame;
    bool hasNewTimes = false;
    for (auto& change : changes) {
        if (auto add = change->LemurGameChangeAdd) {
            // The old game has to be finished before NewGame replaces its data, because its last
            // phases still work with its players.
            FinishLastGame(*game);
            game->NewGame(add->NewLemurGame);
            hasNewTimes = true;
        } else if (auto hit = change->LemurGameChangePlayerHit) {
            ApplyLemurHit(*game, *hit);
        } else if (auto join = change->LemurGameChangePlayerJoin) {
            ApplyLemurJoin(*game, join->PlayerId);
        } else if (auto start = change->LemurGameChangeStart) {
            ApplyLemurStart(*game, *start);
            hasNewTimes = true;
        }
    }
    // The phase is worked out once, after the whole list, so that a game added and started in the
    // same list goes straight to the phase that its start times call for.
    if (hasNewTimes) InstallLemurGame();
    co_return;
}
CHANGE_JOB(LemurGameChangeBase, ApplyLemurGameChanges)
TOWN_NOTICE(LemurGameNoti, LemurGameChangeList)
}
