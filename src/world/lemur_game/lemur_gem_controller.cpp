/*
 * Runs a gem from its appearance to its removal. The controller creates the object from
 * LemurGemData and passes on the broken state and the end time; the object then grows, shakes as a
 * warning, shrinks, and asks LemurGameManager to despawn it by ID. The model loads asynchronously,
 * so gems can be hit or vanish before it is there.
 */
#include "world/lemur_game/lemur_gem_controller.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "foundation/transform_extensions.h"
#include "protocol/dweller.h"
#include "state/games/lemur_gem_data.h"
#include "world/cached_scene_objects.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/objects/identity.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(LemurGemObject, ModelHolder)

static constexpr float GemGrowthSeconds = 1 / 3.f;

void LemurGemObject::SetDisappearTime(DateTime disappearAt, TimeSpan alertTime) {
    auto trigger = GetOrAdd<TraitTimeTrigger>();
    // With an alertTime of 5 seconds, the gem shakes from 5 seconds before disappearAt. It starts
    // to shrink 0.5 seconds before and is despawned a third of a second later, thus still ahead of
    // disappearAt.
    trigger->Run(disappearAt - alertTime, GOAction<>::New(object)->OnLive([gem = Ptr(this)] { gem->Shake(); }));
    trigger->Run(disappearAt - Seconds(0.5), GOAction<>::New(object)->OnLive([gem = Ptr(this)] { gem->Vanish(); }));
}

void LemurGemObject::OnModelLoaded() {
    whole = Model()->Find("DRT/unbroken");
    cracked = Model()->Find("DRT/broken");
    SetCracked(IsBroken);
    if (IsBroken) cracked->Get<ClipPlayer>()->Play("action01");
    Model()->scale = {0, 0, 0};
    // If Vanish ran before the model arrived, the model stays at scale 0 instead of growing again.
    if (IsAlive) Tween::Scale(Model(), {1, 1, 1}, GemGrowthSeconds, TweenType::easeInQuad);
}

void LemurGemObject::SetCracked(bool isCracked) {
    cracked->SetActive(isCracked);
    whole->SetActive(!isCracked);
}

void LemurGemObject::Shake() {
    constexpr float height = 0.1f, seconds = 0.15f;
    // Until the model is loaded, whole is null and there is nothing to shake.
    if (whole) Tween::MoveY(whole, height, seconds).PingPong();
}

void LemurGemObject::Vanish() {
    IsAlive = false;
    if (Model()) Tween::Scale(Model(), {0, 0, 0}, GemGrowthSeconds, TweenType::easeInQuad);
    InstanceID id = Get<Identity>()->ID();
    Tween::After(object, GemGrowthSeconds, [id] { LemurGameManager::Instance().DespawnGem(id); });
}

void LemurGemObject::OnMySmash(bool broken, bool isMine) {
    // Other players' hits only show the effect here and leave the model as it is. For the player's
    // own hit the model must be loaded first, because SetCracked and Play use its parts.
    if (isMine) {
        EnsureModelLoaded();
        // Once broken, the gem stays broken, even if a later call passes false.
        IsBroken = IsBroken || broken;
        SetCracked(true);
        cracked->Get<ClipPlayer>()->Play(broken ? "action01" : "hited");
    }
    auto effect = broken ? "FX_lemurA01_AE_crack01" : "FX_lemurA01_AE_spark01";
    ResetLocal(ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, effect, object));
}

void LemurGemObject::OnFreeResource() {
    if (!Model()) return;
    cracked->Get<ClipPlayer>()->Stop();
    for (auto part : {Model(), whole, cracked}) {
        // Tweens are cancelled before the reset, because a running one would go on changing the
        // part.
        Tween::CancelAll(part);
        ResetLocal(part);
    }
}

// ---- the controller

LemurGemController::LemurGemController(Ref<LemurGemData> data)
    : WildPickupController(data->InstanceID, data->GridPos), Data(data) {
    // Data has to be set before this, because OnLoad reads it.
    Spawn();
}

LemurGemController::~LemurGemController() = default;

// Turns false 3 seconds before DespawnAt, so ResetPhysics in the manager removes such a gem
// instead of resetting it. This is separate from the object's own IsAlive, which Vanish clears.
bool LemurGemController::IsAlive() const { return ServerClock->Now() < Data->DespawnAt - Seconds(3); }

void LemurGemController::OnLoad() {
    auto& row = *Data->LemurGemRef;
    Object = ResourceHelper::CreateWildObject(-1, "+Beach", GameManager->Scene->WildGroup)->GetOrAdd<LemurGemObject>();
    Object->SetResourceInfo({.kind = ModelKinds::wildObject, .name = row.Name, .bundleNumber = -1, .asyncLoad = true});
    Object->IsBroken = Data->IsBroken;
    SetObject(Object, /*refID=*/0);
    Object->SetDisappearTime(Data->DespawnAt, Seconds(row.AlarmTime));
}

void LemurGemController::OnFree() {
    WildPickupController::OnFree();
    Object = nullptr;
}
