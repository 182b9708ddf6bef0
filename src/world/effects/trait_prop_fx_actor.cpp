/*
 * Runs a prop's animation for its action points as routines in one queue. `BeginAt` plays the
 * start clip, records the point in `playing` and queues `Perform`, which waits for that clip and
 * then plays the idle clip. `EndAt` removes the record and queues `Conclude`, which lets the idle
 * round finish, plays the end clip and notifies the other effects. Because the points share the
 * queue, one point's idle or end clip may have to wait for another's.
 */
#include "world/effects/trait_prop_fx_actor.h"
#include "characters/base/character_base.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/log/log_channels.h"
#include "protocol/artifact.h"
#include "protocol/facility.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/objects/identity.h"
#include "world/traits/trait_routine_q.h"
#include <algorithm>

COMPONENT(TraitPropFXActor, TraitPropFX, (actionPoint))

Ptr<TraitRoutineQ> TraitPropFXActor::Queue() const { return GetOrAdd<TraitRoutineQ>(); }

void TraitPropFXActor::Reset() {
    // Stops the queue first, so that no waiting `Perform` or `Conclude` moves the prop after its
    // reset. `Get` avoids adding a queue to a prop that has none.
    if (auto queue = Get<TraitRoutineQ>()) queue->StopAll();
    playing.clear();
    for (auto& player : std::exchange(moved, {})) ResetAnimation(player);
}

// ---- the actor's clips

template<class R> static int BundleOfRow(int32_t refID) {
    auto row = Row<R>(refID);
    return row ? row->BundleNumber : -1;
}

bool TraitPropFXActor::EnsureActorAnimationLoaded(
    Ptr<CharacterBase> actor, const std::string& animSet, const std::string& clipName) {
    // An empty set name means there is nothing to load, which counts as success.
    if (animSet.empty() || actor->HasAnimation(animSet, clipName)) return true;
    auto owner = object->GetInParents<Identity>();
    if (!owner) return false;
    auto add = [&](E_BUNDLE_TYPE bundles, int number) { actor->AddAnimSet(bundles, number, animSet); };
    switch (owner->ID().Type) {
    case IdentifierType::FieldDeco:
        add(E_BUNDLE_TYPE::FieldDeco, BundleOfRow<Blueprint::Artifact>(owner->refID));
        break;
    case IdentifierType::Furniture:
        add(E_BUNDLE_TYPE::Furniture, BundleOfRow<Blueprint::Furniture>(owner->refID));
        break;
    case IdentifierType::Facility: add(E_BUNDLE_TYPE::FieldDeco, BundleOfRow<Blueprint::Facility>(owner->refID)); break;
    case IdentifierType::CraftMaking: add(E_BUNDLE_TYPE::CharacterAnimation, 0); break;
    // Other kinds of things add nothing, but the result is still true.
    default: break;
    }
    return true;
}

// ---- the prop's clips

float TraitPropFXActor::PlayPhase(Ptr<ClipPlayer> player, const std::string& clipName, const char* field) const {
    if (clipName.empty()) return 0;
    float length = PlayClip(player, clipName);
    if (length == 0) DCon::LogError("[{0}] AnimaitonClip not found. {1}={2}", object->name, field, clipName);
    return length;
}

Routine TraitPropFXActor::PlayOneRound(Ptr<ClipPlayer> player, std::string clipName, std::string field) const {
    constexpr float shortestRound = 0.3f;
    YIELD();
    float length = PlayPhase(player, clipName, field.c_str());
    // A clip of 0.1 seconds holds the queue for 0.3 seconds. A missing clip has length 0 and skips
    // this wait.
    if (length > 0) YIELD(WaitForSeconds(std::max(length, shortestRound)));
}

Routine TraitPropFXActor::WaitForRoundEnd(Ptr<ClipPlayer> player, std::string clipName) {
    if (!player || !player->IsPlaying(clipName)) co_return;
    auto state = player->State(clipName);
    // The fraction is the progress within the current round. At 2.25 in a clip of 2 seconds, (3 -
    // 2.25) * 2 = 1.5 seconds remain.
    YIELD(WaitForSeconds((std::ceil(state->NormalizedTime()) - state->NormalizedTime()) * state->Length()));
}

float TraitPropFXActor::PlayEndClip(Ptr<ClipPlayer> player, const std::string& endClip) const {
    if (!player) return 0;
    float length = PlayPhase(player, endClip, "endClip");
    if (length == 0) ResetAnimation(player);
    return length;
}

// ---- one point

std::string TraitPropFXActor::IdleClipOf(const PropPlay& play) const {
    // A name that the player knows is kept. Otherwise the gendered name is tried, and if that is
    // missing too, the original name is returned and appears in the error log.
    if (play.idleClip.empty() || !play.anim || play.anim->State(play.idleClip)) return play.idleClip;
    std::string gendered = CharacterBase::GetShortAnimName(actorGender, play.idleClip);
    return play.anim->State(gendered) ? gendered : play.idleClip;
}

void TraitPropFXActor::BeginAt(int index, PropPlay play, bool withStartClip) {
    if (!On()) return;
    TraitPropFX::Play();
    // Must come before the copy into `playing`, because `Conclude` waits for the clip by its
    // resolved name.
    play.idleClip = IdleClipOf(play);
    playing[index] = play;
    if (!std::ranges::count(moved, play.anim)) moved.push_back(play.anim);
    Queue()->Enqueue(Perform(play, withStartClip ? PlayPhase(play.anim, play.startClip, "startClip") : 0));
}

Routine TraitPropFXActor::Perform(PropPlay play, float startLength) {
    if (startLength > 0) YIELD(WaitForSeconds(startLength));
    if (!play.idleClip.empty()) YIELD(PlayOneRound(play.anim, play.idleClip, "idleClip"));
    if (!play.loopIdle) Stop();
}

void TraitPropFXActor::EndAt(int index) {
    // Extracting the record makes a second call for the same point do nothing, such as the `Stop`
    // in `Perform` after the point has already ended.
    if (auto point = playing.extract(index)) Queue()->Enqueue(Conclude(point.mapped()));
}

Routine TraitPropFXActor::Conclude(PropPlay play) {
    YIELD(WaitForRoundEnd(play.anim, play.idleClip));
    if (float length = PlayEndClip(play.anim, play.endClip); length > 0) YIELD(WaitForSeconds(length));
    TraitPropFX::Stop();
}
