#include "world/effects/trait_prop_fx_actor.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point_play.h"
#include "world/objects/identity.h"

COMPONENT(TraitPropFXActor, Component, (actionPoint))

bool TraitPropFXActor::EnsureActorAnimationLoaded(
    Ptr<CharacterBase> actor, const std::string& animSet, const std::string& clipName) {
    if (animSet.empty() || actor->HasAnimation(animSet, clipName)) return true;
    if (!object->GetInParents<Identity>()) return false;
    actor->AddAnimSet(E_BUNDLE_TYPE::FieldDeco, -1, animSet); // TODO from the bundle of the owner's kind and row
    return true;
}
