#include "world/lemur_game/lemur_play_controller.h"
#include "characters/attachments/character_foot_dust.h"
#include "characters/attachments/character_shadow.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/physics/collider.h"
#include "engine/tween/tween.h"
#include "foundation/collections.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"

static constexpr size_t LemurDanceCount = 4;

LemurPlayController::LemurPlayController() = default;
LemurPlayController::~LemurPlayController() = default;

Ptr<SceneObject> LemurPlayController::GetSceneObject() const {
    return LemurCtrl ? LemurCtrl->GetSceneObject() : nullptr;
}

void LemurPlayController::Spawn() {
    GridPos clover = LemurGameData::CloverPos();
    LemurCtrl = CreatureManager::Instance().New();
    LemurCtrl->Spawn(
        -1, "lemurA01", "AnimSet_lemur_game", /*isOutdoor=*/true, {float(clover.gridX), float(clover.gridY)});
    if (!GetSceneObject()) return; // the game works without a lemur
    SetUpLemur();

    auto game = DataManager::Instance().Town->LemurGame;
    game->MyScore.Changes().Subscribe(&disposables, [self = Ptr(this)](int32_t) { self->Perform(self->Dance(1)); });
    game->State.Subscribe(&disposables, [self = Ptr(this)](LemurGameState state) {
        if (state == LemurGameState::Ready) self->JumpAndDance();
        if (state == LemurGameState::Playing) self->Perform(self->Jump());
    });
}

void LemurPlayController::JumpAndDance() { Perform(JumpThenKeepDancing()); }

void LemurPlayController::SetUpLemur() {
    LemurCtrl->SetAnimIdle("01", /*autoIdle=*/true);
    LemurCtrl->SetAnimWalk("run", /*walkSpeed=*/5);
    LemurCtrl->SetAnimRun("fast_run", /*runSpeed=*/8, /*runThreshold=*/3, /*walkThreshold=*/2);
    LemurCtrl->Object->passesObstacles = true;

    auto lemur = GetSceneObject();
    lemur->scale = {2, 2, 2};
    lemur->GetOrAdd<Identity>()->Set(LemurCtrl->ControllerID, GameConfig::Contents::CreatureLemurGameRefID);
    lemur->GetOrAdd<TraitTouchable>();
    lemur->GetOrAdd<CharacterShadow>();
    lemur->GetOrAdd<CharacterFootDust>();
    for (auto& collider : lemur->GetAllInChildren<Collider>()) collider->SetEnabled(true);
    cloverOnHead = LemurCtrl->Object->EquipSocketItem("Head", -1, "lemurA01_AC01")->Get<ClipPlayer>();
}

void LemurPlayController::Despawn() {
    StopPerforming();
    disposables.Clear();
    if (GetSceneObject()) LemurCtrl->Object->UnequipSocketItem();
    if (auto lemur = std::exchange(LemurCtrl, nullptr)) CreatureManager::Instance().Destroy(lemur->ID());
}

void LemurPlayController::DisableLemurCollider() {
    if (auto lemur = GetSceneObject())
        for (auto& collider : lemur->GetAllInChildren<Collider>()) collider->SetEnabled(false);
}

void LemurPlayController::Disappear() {
    constexpr Vec2 hideout{-61, 4};
    if (!GetSceneObject()) return LemurGameManager::Instance().DespawnLemur();
    StopPerforming();
    disposables.Clear();
    LemurCtrl->MoveTo(hideout, [] { LemurGameManager::Instance().DespawnLemur(); });
}

// ---- the performances

void LemurPlayController::Perform(Routine performance) {
    StopPerforming();
    if (GetSceneObject()->Active()) performing = LemurCtrl->Object->StartRoutine(std::move(performance));
}

void LemurPlayController::StopPerforming() {
    if (performing) performing->Stop();
}

Routine LemurPlayController::Jump() {
    float length = LemurCtrl->PlayAnimation("appear");
    cloverOnHead->Play("appear");
    PlayFX("FX_Lemur_Lucky_01_Appear");
    YIELD(WaitForSeconds(length));
    PlayFX("FX_Lemur_Lucky_02_Landing");
    YIELD(WaitForSeconds(1));
}

Routine LemurPlayController::Dance(size_t motionCount) {
    std::vector<std::string> clips;
    for (size_t number = 1; number <= LemurDanceCount; ++number) clips.push_back("action0" + std::to_string(number));
    Shuffle(clips).resize(motionCount);
    for (auto& clip : clips) YIELD(WaitForSeconds(LemurCtrl->PlayAnimation(clip)));
}

Routine LemurPlayController::JumpThenKeepDancing() {
    YIELD(Jump());
    while (true) YIELD(Dance(LemurDanceCount));
}

void LemurPlayController::PlayFX(const std::string& fxName) const {
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, fxName, nullptr); // the effect destroys itself
    effect->SetWorldPosition(GetSceneObject()->WorldPosition());
}
