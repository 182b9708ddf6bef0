/*
 * Turns characters that enter or leave a trigger into actions on the prop. The trigger methods
 * drop repeated reports of the same character, then OnCollisionEvent sends the actions whose
 * conditions hold to the receivers on the object. The touch receiver plays or stops effects found
 * in the parents, while the zone receiver starts a timed search for an idle character who can
 * dance.
 */
#include "world/action_points/trait_prop_collision_events.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_gestures.h"
#include "engine/object/component_type.h"
#include "engine/physics/physics.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "world/effects/trait_prop_fx_touch.h"
#include "world/traits/prop_conditions.h"
#include <algorithm>

FIELDS(TraitPropCollisionEvents::PropCollisionEvent, when, action, targetID, triggerIf)
COMPONENT(TraitPropCollisionEvents, Component, (collisionEvents))
COMPONENT(TraitPropCollisionEventActionTouch, Component, (touches), (Touch, Untouch))
COMPONENT(TraitPropCollisionEventActionZone, Component, (zones), (ZoneEnter, ZoneExit))
COMPONENT(TraitPropZone, Component, (MaxTry))

static Ptr<CharacterBase> CharacterOf(Ptr<Collider> collider) {
    // Null for a collider that isn't part of a character. The trigger methods ignore those.
    return collider ? collider->object->GetInParents<CharacterBase>() : nullptr;
}

void TraitPropCollisionEvents::OnTriggerEnter(Ptr<Collider> other) {
    auto character = CharacterOf(other);
    if (!character || character == lastEnter) return;
    lastEnter = character;
    // Forgetting the last exit lets the same character leave again. Otherwise, after entering a
    // second time, its exit would be dropped as a repeat.
    lastExit = nullptr;
    OnCollisionEvent(CollisionEvent::Enter);
}

void TraitPropCollisionEvents::OnTriggerExit(Ptr<Collider> other) {
    auto character = CharacterOf(other);
    if (!character || character == lastExit) return;
    lastEnter = nullptr;
    lastExit = character;
    OnCollisionEvent(CollisionEvent::Exit);
}

void TraitPropCollisionEvents::OnCollisionEvent(CollisionEvent when) {
    // Each condition is tested right before its own action is sent, in list order.
    for (auto& event : collisionEvents)
        if (event.when == when && PropConditions::Holds(event.triggerIf))
            object->SendRequired(Name(event.action), event.targetID);
}

// ---- touches

static std::vector<Ptr<TraitPropFXTouch>> TouchEffectsInParents(const SceneObject& object) {
    std::vector<Ptr<TraitPropFXTouch>> touches{
        object.GetInParents<TraitPropFXAnimTouch>(), object.GetInParents<TraitPropFXAnimSeqTouch>()};
    // The prop may lack either kind of effect. The nulls must go, because the callers use the
    // pointers unchecked.
    std::erase(touches, nullptr);
    return touches;
}

void TraitPropCollisionEventActionTouch::Touch(std::string id) {
    if (!std::ranges::count(touches, id)) return;
    // Must live until the loop is done, since the effects' conditions can see the variable only
    // during that time.
    PropConditions::ScopedVariable walkedIn("PseudoTouch");
    for (auto& touch : TouchEffectsInParents(*object)) touch->Play();
}

void TraitPropCollisionEventActionTouch::Untouch(std::string id) {
    if (!std::ranges::count(touches, id)) return;
    for (auto& touch : TouchEffectsInParents(*object)) touch->Stop();
}

// ---- dancing

void TraitPropCollisionEventActionZone::ZoneEnter(std::string id) {
    if (std::ranges::count(zones, id)) GetOrAdd<TraitPropZone>()->Enter();
}

// Entering again during a search refills the attempts of the running routine instead of starting a
// second one.
void TraitPropZone::Enter() {
    tryCount = MaxTry;
    StartUnlessRunning(trying, TryIdleToAction());
}

Routine TraitPropZone::TryIdleToAction() {
    // Counts down to 0 inclusive: with MaxTry 5, there are up to six attempts, the first after
    // half a second and the last after about three. Waiting first gives the character time to come
    // to a stop.
    for (; tryCount >= 0; --tryCount) {
        YIELD(WaitForRealSeconds(0.5f));
        if (IdleToAction()) co_return;
    }
}

bool TraitPropZone::IdleToAction() {
    constexpr Vec3 up{0, 1, 0};
    constexpr char set[] = "dance", clip[] = "dance01";
    // Takes the first avatar that fits, which need not be the character whose entering started the
    // search.
    for (auto& [id, avatar] : DataManager::Instance().Avatars) {
        Ptr<CharacterBase> dancer = avatar->Character;
        if (!dancer || !dancer->On() || dancer->GetCurrentCharacterState() != E_CHARACTER_STATE::IDLE) continue;
        // The ray goes from half a unit below the character to half a unit above. At height 2 it
        // covers 1.5 to 2.5, so a floor slightly higher or lower than the character's position
        // still counts.
        if (!Get<Collider>()->Raycast({dancer->object->WorldPosition() - up / 2, up}, 1)) continue;
        // The set must be added before the state that plays a clip from it.
        if (!dancer->HasAnimation(set, clip)) dancer->AddAnimSet(E_BUNDLE_TYPE::CharacterAnimation, 0, set);
        dancer->ChangeState(New<CharacterStatePlayAnim>(set, clip, /*playOnce=*/false));
        return true;
    }
    return false;
}
