/*
 * Plays the strokes of a pickaxe on a gem, with the number of strokes and the outcome settled
 * before the first one. Run takes the tool and hands over to Strike. For the player, Strike first
 * calls DecideAndSendHits, which fills hitCount and canBreak and sends them to the peers; for
 * another character, both come from the constructor. The gem can disappear during a wait, so
 * gemCtrl->Object is tested again before it is used.
 */
#include "characters/states/work/character_state_pickaxe_lemur_gem.h"
#include "characters/attachments/effect_group.h"
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "requests/games/lemur_game_requests.h"
#include "requests/social/peer_routes.h"
#include "state/games/lemur_gem_data.h"
#include "state/tables/blueprint_storage.h"
#include "world/lemur_game/lemur_gem_controller.h"

static constexpr float PickaxeVolume = 0.8f;

static void ShowOverMiner(Ptr<SceneObject> miner, const std::string& effect) {
    ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, effect, EffectGroupOf(miner))->position = {0, 3, 0};
}

static void PlayMissHitFx(Ptr<SceneObject> miner) { ShowOverMiner(miner, "FX_lemurA01_AE_miningFail01"); }

// The zero and the false stay in place until DecideAndSendHits replaces them. If the gem is gone
// before the first stroke, they remain, and Run shows the miss effect and the end animation.
CharacterStatePickaxeLemurGem::CharacterStatePickaxeLemurGem(Ref<LemurGemController> gem, Action<> afterAction)
    : CharacterStatePickaxeLemurGem(gem, /*hitCount=*/0, /*hitSuccess=*/false, std::move(afterAction)) {}

CharacterStatePickaxeLemurGem::CharacterStatePickaxeLemurGem(
    Ref<LemurGemController> gem, int hitCount, bool hitSuccess, Action<> afterAction)
    : CharacterStateWork(PICK_UP, gem->GetSceneObject(), std::move(afterAction)), gemCtrl(gem), hitCount(hitCount),
      canBreak(hitSuccess) {}

CharacterStatePickaxeLemurGem::~CharacterStatePickaxeLemurGem() = default;

bool CharacterStatePickaxeLemurGem::IsGemAlive() const { return gemCtrl->Object && gemCtrl->Object->IsAlive; }

// Five strokes need 5 * 0.567 + 0.267 = 3.102 s. Break comes after the start and four full
// strokes, at about 2.535 s, so one stroke's length is left in reserve.
bool CharacterStatePickaxeLemurGem::CanBreakGem(int strokes) const {
    return (gemCtrl->Data->DespawnAt - ServerClock->Now()).Seconds() >= float(strokes) * AnimTimeIdle + AnimTimeStart;
}

Routine CharacterStatePickaxeLemurGem::Run() {
    PutToolInHand(GameConfig::Contents::ItemRefID_Pickaxe);
    bool strikes = IsGemAlive() && !(IsPlayer() && gemCtrl->Object->IsBroken);
    if (strikes) YIELD(Strike());
    if (!canBreak) PlayMissHitFx(character->object);
    // The end animation is left out in one case: the constructor was given a success, but the gem
    // is gone before the first stroke.
    if (strikes || !canBreak) {
        Play("pickax_mining01_end");
        YIELD(StateWaitForSeconds(AnimTimeEnd));
    }
    // Reached only if the routine gets to its end, so an interrupted state drops this action,
    // while afterAction still runs from Leave.
    if (next) character->After(0, next);
    BecomeIdle();
}

void CharacterStatePickaxeLemurGem::DecideAndSendHits() {
    hitCount = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LemurGemHitCount);
    canBreak = CanBreakGem(hitCount);
    int64_t syncID = character->Get<CharacterNetSync>()->NextSyncID();
    NetworkHelper::P2P::SendLemurGameHit(syncID, int(gemCtrl->ID().No), hitCount, canBreak);
}

Routine CharacterStatePickaxeLemurGem::Strike() {
    constexpr float secondsOfLastStroke = 0.367f;
    if (IsPlayer()) DecideAndSendHits();
    TurnToTarget();
    Play("pickax_mining01_start");
    YIELD(StateWaitForSeconds(AnimTimeStart));

    Play("pickax_mining01_idle");
    // The last stroke is left to Break: with a hitCount of 5, this loop makes four strokes. If the
    // gem disappears, the loop ends early, but canBreak keeps its value and still decides whether
    // Break is called.
    for (int hits = 0; hits < hitCount - 1 && IsGemAlive(); ++hits) {
        PlaySound("3D-Gem-Pickaxe", PickaxeVolume);
        gemCtrl->Object->OnMySmash(/*broken=*/false, IsPlayer());
        YIELD(StateWaitForSeconds(AnimTimeIdle));
    }
    if (!canBreak) co_return;
    Break();
    PlayAgain("pickax_mining01_idle");
    YIELD(StateWaitForSeconds(secondsOfLastStroke));
}

void CharacterStatePickaxeLemurGem::Break() {
    if (IsPlayer()) {
        // This lambda copies the target, and the failure handler copies the character's object.
        // Neither uses the state itself, which may have ended by the time the reply arrives.
        auto playSmash = [gem = target] {
            SoundManager::Instance().PlayOnTarget(0, "3D-Gem-Smash", PickaxeVolume, /*loop=*/false, gem);
        };
        NetworkHelper::SendLemurGamePlayerHit(int(gemCtrl->ID().No), gemCtrl->Data->LemurGemRef->ID)
            ->OnCatch("BadGemTime", [] {})
            ->OnCatch("BedGemNo", [] {})
            ->OnFailure(character->object, [miner = character->object] { PlayMissHitFx(miner); })
            ->Then(target, playSmash);
    }
    if (gemCtrl->Object) gemCtrl->Object->OnMySmash(/*broken=*/true, IsPlayer());
    ShowOverMiner(character->object, "FX_Pow");
}
