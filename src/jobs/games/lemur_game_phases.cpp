// What each phase of the lemur game does. Each sets at most one timer, which leads to the next phase.
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/game/server_clock.h"
#include "foundation/log/log_channels.h"
#include "jobs/games/lemur_game_jobs.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/town.h"
#include "requests/games/lemur_game_requests.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/games/lemur_gem_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/lemur_game_states.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/tip_icon_manager.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_play_controller.h"

namespace Jobs {
namespace LemurPhases {
using enum LemurGameState;

static LemurGameData& Game() { return *DataManager::Instance().Town->LemurGame; }

static bool IsInLemursTown() {
    return DataManager::Instance().Town->TownRefID == GameConfig::Contents::TownRefID_LemurGame;
}

// Returns the players with a character, except the local player once they have given up.
static std::vector<std::pair<Ref<LemurGamePlayerData>, Ptr<CharacterBase>>> PlayersInSight() {
    std::vector<std::pair<Ref<LemurGamePlayerData>, Ptr<CharacterBase>>> found;
    for (auto& player : Game().Players) {
        if (Game().HasGivenUp && IsMe(player->PlayerID)) continue;
        if (auto avatar = AvatarManager::Instance().GetAvatar(player->PlayerID); avatar && avatar->Character)
            found.emplace_back(player, avatar->Character);
    }
    return found;
}

// ---- from one phase to the next

static void ScheduleState(DateTime time, LemurGameState next) {
    // Assigning State triggers the subscription made in PrepareLemurGame, which does the work of
    // the next phase. The timer is kept so that StartPhaseTimer can dispose of it if the phase
    // changes sooner.
    Game().StateTimer = TimerManager::Instance().RunAt(time, Action<>([next] { Game().State = next; }));
}

static void OpenForJoining() {
    // A simulation opens the game by itself. Otherwise the server is asked, and State isn't set
    // here. The lock keeps a second request from going out while one is pending.
    if (Game().SimulationMode)
        Game().State = Joinable;
    else if (Game().TryLock())
        NetworkHelper::SendLemurGameAdd()->Unlock(&Game())->OnCatch(
            "BadState", [] { LCon::LogWarning("BadState @LemurGameAdd"); });
}

static void ScheduleNextGame() {
    auto& data = DataManager::Instance();
    bool isScheduled = Game().JoinStartAt.Get().ticks != DateTime::LastTick;
    if (data.IsInMyTown() && isScheduled && LemurGameData::IsLevelReached())
        Game().StateTimer = TimerManager::Instance().LazyRunAt(Game().JoinStartAt, Action<>(OpenForJoining));
}

static void ScheduleRewardState() {
    // A player who hasn't joined has no reward to wait for. The assignment can run the next
    // phase's work at once, so callers do this last.
    if (!Game().IsJoined)
        Game().State = Rewardable;
    else
        Game().StateTimer =
            TimerManager::Instance().LazyRunAt(Game().RewardStartAt, Action<>([] { Game().State = Rewardable; }));
}

// Sets the timer for the next phase, and shows or hides the game's tip icon. Call this in every area of the town.
static void StartPhaseTimer(LemurGameState state) {
    auto& game = Game();
    // The old timer goes first. Left running, it would later force its phase on a game that has
    // moved on.
    if (auto timer = std::exchange(game.StateTimer, nullptr)) timer->Dispose();
    if (state == None) return;
    const bool isOn = state == Joinable || state == Ready || state == Playing;
    if (isOn && LemurGameData::IsLevelReached())
        TipIconManager::Instance().Show(Blueprint::TipIconType::LemurGame);
    else
        TipIconManager::Instance().Hide(Blueprint::TipIconType::LemurGame);

    // The remaining phases get no timer here: Finished sets its own in ScheduleRewardState, and
    // Rewardable goes on to Idle without one.
    if (state == Idle) ScheduleNextGame();
    if (state == Joinable) ScheduleState(game.JoinEndAt, Idle);
    if (state == Ready) ScheduleState(game.PlayStartAt, Playing);
    if (state == Playing) ScheduleState(game.PlayEndAt, Finished);
}

// ---- on the lemurs' meadow

static void EnsureLemurSpawned() {
    auto& world = LemurGameManager::Instance();
    world.DespawnClover();
    // Ready and Playing both call this, and a phase can be updated more than once, so an existing
    // lemur is kept.
    if (!world.LemurPlay) world.SpawnLemur();
}

// Switches to the UI state. A player who is indoors leaves the building first.
template<class State> static void SendPlayerToState() {
    auto doing = UIManager::Instance().GetCurrentState();
    if (doing == UIState::TransitionPre || doing == UIState::Transition) return; // the player is leaving this scene
    // Indoors, the new UI state isn't set here. ApplyLemurGameStateAfterLeavingBuilding chooses it
    // from the phase once the player is outside.
    if (DataManager::Instance().IsOutdoor())
        UIManager::Instance().ChangeState(New<State>());
    else
        SceneHelper::LeaveBuilding(nullptr);
}

static void UpdateLemurGameStateReady(LemurGameData& game) {
    constexpr TimeSpan shortestCountdown = Seconds(1);
    EnsureLemurSpawned();
    // With 5 seconds left, the countdown opens. With 1 second or less it is skipped, and the phase
    // timer soon starts Playing.
    if (game.IsPlaying() && game.PlayStartAt.Get() - ServerClock->Now() > shortestCountdown)
        SendPlayerToState<UIStateLemurGameReady>();
}

static void UpdateLemurGameStatePlaying(LemurGameData& game) {
    EnsureLemurSpawned();
    // This update also runs when IsJoined changes, so the gems are generated and placed only if
    // there are none yet.
    if (game.Gems.empty()) {
        game.GenerateGems();
        for (auto& [id, gem] : game.Gems) LemurGameManager::Instance().AddGem(gem);
        game.SortRecord(/*trackTopRankChanges=*/false);
        game.UpdateMyGemQtys();
    }
    // From the end time on, nobody gets a pickaxe and the game's UI isn't opened, as the Finished
    // phase is due.
    if (ServerClock->Now() >= game.PlayEndAt.Get()) return;
    for (auto& [player, character] : PlayersInSight())
        CharacterHelper::PutToolInHand(character, GameConfig::Contents::ItemRefID_Pickaxe);
    if (game.IsPlaying()) SendPlayerToState<UIStateLemurGame>();
}

static void UpdateLemurGameStateFinished() {
    constexpr int lastCheering = 3;
    auto& world = LemurGameManager::Instance();
    if (!DataManager::Instance().IsOutdoor())
        world.DespawnLemur();
    else if (world.LemurPlay)
        world.LemurPlay->Disappear();
    for (auto& [player, character] : PlayersInSight()) {
        // Ranks 1 to 3 cheer. Rank 4 and below are sad, and so is a rank of 0, which the lower
        // bound rules out.
        bool cheers = player->Rank >= 1 && player->Rank <= lastCheering;
        CharacterHelper::UnequipTool(character, /*playAnim=*/false);
        CharacterHelper::ExpressEmotion(character, cheers ? "tease" : "sad", /*lookAtCamera=*/true);
    }
    ScheduleRewardState();
}

static void UpdateLemurGameStateRewardable(LemurGameData& game) {
    LemurGameManager::Instance().RemoveAllGems();
    for (auto& [player, character] : PlayersInSight()) CharacterHelper::UnequipTool(character, /*playAnim=*/true);
    if (game.IsPlaying()) UIManager::Instance().ChangeToBasicState();
    // There is nothing to collect for a player who didn't join or already has the reward. Idle
    // then schedules the next game.
    if (!game.IsJoined || game.FindPlayer(DataManager::Instance().MyAvatarID)->Rewarded) {
        game.State = Idle;
        return;
    }
    // A second update in this phase finds the lock taken, so only one request is pending at a
    // time.
    if (!game.TryLock()) return;
    auto tellTooLate = [] {
        WidgetManager::Instance().Alert(AlertMessageType::Guidance, "lemurgame_alert_game_result_expired");
    };
    NetworkHelper::SendLemurGameResultInfo()
        ->Unlock(&game)
        ->OnCatch("BadState", tellTooLate)
        ->OnCatch("NotJoined", tellTooLate) // the next game has already begun
        ->OnCatch("AlreadyRewarded", [] {})
        ->Then([asked = Ref(&game)] {
            // The reply can come late: FinishLastGame sets Rewardable and then None right away,
            // and Idle would then disturb the new game.
            if (asked->State.Get() == Rewardable) asked->State = Idle; // unless the next game has begun
        });
}

static void UpdateLemurGameStateInLemursTown() {
    auto& game = Game();
    auto& world = LemurGameManager::Instance();
    // The timer step comes before the switch because a phase can set its own timer or another
    // State. Run afterwards, it would dispose of the timer that was just set.
    StartPhaseTimer(game.State);
    switch (game.State.Get()) {
    case None: return;
    case Idle: return world.DespawnClover();
    case Joinable: return world.SpawnClover(LemurGameData::CloverPos());
    case Ready: return UpdateLemurGameStateReady(game);
    case Playing: return UpdateLemurGameStatePlaying(game);
    case Finished: return UpdateLemurGameStateFinished();
    case Rewardable: return UpdateLemurGameStateRewardable(game);
    }
}

// In other towns, only the timers and the tip icon are kept up. Nothing is spawned, and the player
// isn't sent to the game's UI.
static void UpdateLemurGameStateInNonLemursTown() {
    auto& game = Game();
    StartPhaseTimer(game.State);
    if (game.State.Get() == Finished)
        ScheduleRewardState();
    else if (game.State.Get() == Rewardable)
        game.State = Idle; // the player can collect the reward in the lemurs' town
}
}

Routine PrepareLemurGame() {
    using namespace LemurPhases;
    auto isLemursTown = [](auto& town) { return town->ID == GameConfig::Contents::TownRefID_LemurGame; };
    if (!IsInLemursTown() && std::ranges::none_of(DataManager::Instance().Town->OpenedTownRefs, isLemursTown))
        co_return;
    // The update is chosen once, for the town the player is in now. It runs whenever State or
    // IsJoined changes, so it must cope with being called again in the same phase.
    auto update = IsInLemursTown() ? UpdateLemurGameStateInLemursTown : UpdateLemurGameStateInNonLemursTown;
    auto changes = Game().State.AsStream().CombineLatest(Game().IsJoined.AsStream());
    Game().StateUpdateDisposable = changes.Subscribe(nullptr, [update](auto&) { update(); });
}

bool InstallLemurGame() {
    auto& game = LemurPhases::Game();
    game.State = game.GetStateFromTime();
    // The assignment above can already run the phase's work, which may move State on, for example
    // from Rewardable to Idle. The result is therefore taken from State as it is now.
    return LemurPhases::IsInLemursTown() && DataManager::Instance().IsOutdoor() && game.HasUIState(game.State);
}

void ApplyLemurGameStateAfterLeavingBuilding() {
    auto& game = LemurPhases::Game();
    auto& ui = UIManager::Instance();
    // Only a player who takes part is sent to the game's UI, and a UI state that is already open
    // isn't entered again.
    if (!game.IsPlaying() || !LemurPhases::IsInLemursTown()) return;
    if (game.State.Get() == LemurGameState::Playing && ui.GetCurrentState() != UIState::LemurGame)
        ui.ChangeState(New<UIStateLemurGame>());
    else if (game.State.Get() == LemurGameState::Ready && ui.GetCurrentState() != UIState::LemurGameReady)
        ui.ChangeState(New<UIStateLemurGameReady>());
}
}
