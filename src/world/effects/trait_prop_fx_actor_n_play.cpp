#include "world/effects/trait_prop_fx_actor_n_play.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point_play.h"

FIELDS(TraitPropFXActorNPlay::ActorPlay, animSet, startClip, idleClip, endClip)
FIELDS(TraitPropFXActorNPlay::PropPlay, loopIdle)
COMPONENT(TraitPropFXActorNPlay, TraitPropFXActor, (actorPlaySets, propPlaySets))

TraitPropFXActorNPlay::ActorPlay TraitPropFXActorNPlay::GetActorPlayInfo(int index) const {
    return size_t(index) < actorPlaySets.size() ? actorPlaySets[size_t(index)] : ActorPlay();
}

TraitPropFXActorNPlay::PropPlay TraitPropFXActorNPlay::GetPropPlayInfo(int index) const {
    return size_t(index) < propPlaySets.size() ? propPlaySets[size_t(index)] : PropPlay();
}

TraitPropFXActorNPlay::PropPlay TraitPropFXActorNPlay::GetPropPlayInfo(Ptr<CharacterBase> actor) const {
    return GetPropPlayInfo(actionPoint->GetOccupantIndex(actor));
}

bool TraitPropFXActorNPlay::EnsureActorAnimationLoaded(Ptr<CharacterBase> actor, const std::string& clipName) {
    std::string animSet = GetActorPlayInfo(actionPoint->GetOccupantIndex(actor)).animSet;
    return TraitPropFXActor::EnsureActorAnimationLoaded(actor, animSet, clipName);
}
