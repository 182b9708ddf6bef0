/*
 * Lets the player start, join and play the lemur game by tapping the clover, the lemur or a gem.
 * Each action's Decide picks the taps it handles, and Run then acts on the game of the current
 * town. Starting and joining send their request only after TryLock succeeds on the game's data, so
 * a tap while it is locked sends nothing. A tap on a gem makes the player walk over and strike it.
 */
#include "actions/games/lemur_game_actions.h"
#include "characters/base/character_base.h"
#include "characters/states/work/character_state_pickaxe_lemur_gem.h"
#include "core/config/game_config.h"
#include "features/main_hud/main_hud_widget.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "requests/games/lemur_game_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/select_vfx.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/lemur_game/lemur_gem_controller.h"
#include "world/objects/identity.h"

static Ref<LemurGameData> LemurGameHere() { return DataManager::Instance().Town->LemurGame; }

// Only for visitors; the owner uses CloverActionStart. Whether there is still a place isn't
// checked here but after the button is pressed, in CloverActionJoin::Join.
static bool MayJoinLemurGame() {
    return !DataManager::Instance().IsInMyTown() && LemurGameData::IsLevelReached() && !LemurGameHere()->IsJoined;
}

// Returns true if the player has no token. In that case, also shows when they will get the next one.
static bool RefuseWithoutLemurToken() {
    // A count of 1 lets the caller go on, while 0 shows the alert. Callers must stop on true,
    // since the player has already been told why.
    if (DataManager::Instance().MyAvatar->UpdateTokenLastCount(Blueprint::TokenType::Lemur) > 0) return false;
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "lemurgame_alert_not_enough_token");
    if (auto hud = WidgetManager::Instance().Get<MainHUDWidget>()) hud->OnClickLemurGame();
    return true;
}

// ---- the clover

class CloverActionStart final : public TargetActionBaseWithNew<CloverActionStart> {
public:
    CloverActionStart() : TargetActionBaseWithNew(ActionButtonID::LemurGameJoin) {}

    void Run() override {
        auto clover = Context()->target();
        auto game = LemurGameHere();
        UIManager::Instance().DeselectObject();
        // Any contest running in the player's own town blocks the start, even one they haven't
        // joined. CloverActionJoin is more lenient and minds only a contest that the player takes
        // part in.
        if (DataManager::Instance().Town->PondFishing->IsStarted())
            return WidgetManager::Instance().Alert(
                AlertMessageType::Info, "lemurgame_alert_cannot_start_due_to_pondfishing");
        if (!game->TryLock()) return;
        NetworkHelper::SendLemurGameStart()->Unlock(game);
        SceneHelper::SelectVFX::PlayOnce(clover);
    }

protected:
    // Needs the player's own town, whereas CloverActionJoin needs another player's, so the two
    // don't offer the same button for one tap.
    void Decide(const InputTarget& tap) override {
        if (tap.IsOfKindInOwnTown(IdentifierType::Clover) && LemurGameHere()->State.Get() == LemurGameState::Joinable)
            SetActionActive();
    }
};
TARGET_ACTION(CloverActionStart, 35)

class CloverActionJoin final : public TargetActionBaseWithNew<CloverActionJoin> {
public:
    CloverActionJoin() : TargetActionBaseWithNew(ActionButtonID::LemurGameJoin) {}

    void Run() override {
        Join();
        UIManager::Instance().DeselectObject();
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Clover && MayJoinLemurGame()) SetActionActive();
    }

private:
    static void Join() {
        auto& data = DataManager::Instance();
        auto& widgets = WidgetManager::Instance();
        auto game = LemurGameHere();
        if (data.Town->PondFishing->IsStarted() && data.Town->PondFishing->IsJoined(data.MyAvatarID))
            return widgets.Alert(AlertMessageType::Info, "lemurgame_alert_cannot_join_due_to_pondfishing");
        // Comes before the check for free places, so a player without a token hears about the
        // token even if the game is also full.
        if (RefuseWithoutLemurToken()) return;
        if (!game->CanJoin()) return widgets.Alert(AlertMessageType::Info, "lemurgame_alert_full_of_players");
        if (game->TryLock()) NetworkHelper::SendLemurGamePlayerJoin()->Unlock(game);
    }
};
TARGET_ACTION(CloverActionJoin, 36)

class CloverActionSelect final : public TargetActionBaseWithNew<CloverActionSelect> {
public:
    CloverActionSelect() : TargetActionBaseWithNew(ActionButtonID::LemurGameSelect) {}
    void Run() override { UIManager::Instance().DeselectObject(); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Clover) SetActionRunAsDefault();
    }
};
TARGET_ACTION(CloverActionSelect, 37)

// ---- the lemur

void LemurActionGameJoin::Decide(const InputTarget& tap) {
    if (tap.idType() != IdentifierType::Creature) return;
    if (tap.identity->refID == GameConfig::Contents::CreatureLemurGameRefID && MayJoinLemurGame()) SetActionActive();
}

void LemurActionGameJoin::Run() {
    SceneHelper::SelectVFX::Play(Context()->target(), /*multiSelect=*/false);
    auto game = LemurGameHere();
    if (!RefuseWithoutLemurToken() && game->TryLock()) NetworkHelper::SendLemurGamePlayerJoin()->Unlock(game);
}

// ---- a gem

void LemurGemActionSelect::Decide(const InputTarget& tap) {
    if (tap.idType() == IdentifierType::LemurGem && LemurGameHere()->State.Get() == LemurGameState::Playing)
        SetActionRunAsDefault();
}

// Walks to the gem and strikes it on arrival. The gem is passed by ID and looked up here because
// this may run after an earlier strike. By then the gem may be broken or gone, or the player may
// have given up, and nothing happens.
static void GoAndStrike(InstanceID gemID) {
    constexpr float reach = 1;
    auto gem = At(LemurGameManager::Instance().Gems, gemID);
    if (!gem || !gem->Object->IsAlive || gem->Object->IsBroken || LemurGameHere()->HasGivenUp) return;
    StateSteps::PlayersCharacter()->MoveTo(gem->GetSceneObject()->WorldPosition(), reach,
        New<CharacterStatePickaxeLemurGem>(gem, /*afterAction=*/nullptr), ReleasePropOptions::None,
        MoveToOptions::FastMove);
}

void LemurGemActionSelect::Run() {
    UIManager::Instance().DeselectObject();
    SceneHelper::SelectVFX::PlayOnce(Context()->target());
    InstanceID gem = Context()->inputTarget.ID();
    auto doing = StateSteps::PlayersCharacter()->GetCharacterStateManager()->GetCurrentState();
    // A strike in progress isn't cut short: the walk to the tapped gem is handed to its Then. In
    // any other state, the player sets off at once.
    if (auto striking = As<CharacterStatePickaxeLemurGem>(doing))
        striking->Then([gem] { GoAndStrike(gem); });
    else
        GoAndStrike(gem);
}
