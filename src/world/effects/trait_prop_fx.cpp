/*
 * Connects a prop's effects to each other and to PropFXManager. `Play` and `Stop` send a message
 * to the object, where idle effects react to it. Coordinated effects join the manager when loaded
 * from the pool and leave it when freed. The clip helpers prepare a clip's events along with the
 * clip, so resetting has to undo both.
 */
#include "world/effects/trait_prop_fx.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_anim_events.h"
#include "world/effects/prop_fx_manager.h"

COMPONENT(TraitPropFX, PoolableComponent, (coordKey, globalCoordination))

void ReadField(ConditionalAnimClip& v, std::string_view s, Loader& l) {
    // Each `Next` takes the following item of the list, so the reads must keep this order.
    ReadField(v.clipName, Loader::Next(s), l);
    ReadField(v.selectIf, Loader::Next(s), l);
}

void TraitPropFX::Play() { object->Send("OnPropFXPlay", Ptr<TraitPropFX>(this)); }

void TraitPropFX::Stop() { object->Send("OnPropFXStop", Ptr<TraitPropFX>(this)); }

void TraitPropFX::OnLoadPool() {
    if (IsCoordinated()) PropFXManager::Instance().JoinCoordination(this);
}

void TraitPropFX::OnFreePool() {
    if (IsCoordinated()) PropFXManager::Instance().UnjoinCoordination(this);
}

// Hiding cuts an effect short without `Stop`, so its key is given back here and no OnPropFXStop is
// sent.
void TraitPropFX::OnDisable() {
    FreeCoordKey();
    Reset();
}

void TraitPropFX::FreeCoordKey() {
    if (IsCoordinated()) PropFXManager::Instance().SetInactive(this);
}

float TraitPropFX::PlayClip(Ptr<ClipPlayer> anim, const std::string& clipName) {
    auto state = anim ? anim->State(clipName) : nullptr;
    if (!state) return 0;
    if (auto events = anim->Get<TraitPropAnimEvents>()) events->PrepareEvent(state->clip);
    anim->Play(clipName);
    return state->Length();
}

void TraitPropFX::ResetAnimation(Ptr<ClipPlayer> anim) {
    if (!anim) return;
    anim->ReturnToRestPose();
    if (auto events = anim->Get<TraitPropAnimEvents>()) events->Undo();
}
