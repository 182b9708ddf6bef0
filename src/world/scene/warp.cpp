/*
 * The player leaves a building by entering this trigger. OnTriggerEnter decides who counts and
 * when, WarpAtEndOfFrame waits until no other screen is in the way, and OnWarp plays the effects
 * and leaves. OnTouch is separate: it only starts the character's enter action with this object.
 */
#include "world/scene/warp.h"
#include "characters/attachments/lantern.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/presence/avatar_manager.h"
#include "core/audio/sound_manager.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "engine/tween/tween.h"
#include "jobs/session/scene_helper.h"
#include "state/session/warp_context.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"
#include <algorithm>

COMPONENT(Warp, Component, (floor, exitIndicator), (OnTouch))

void Warp::Awake() {
    GetOrAdd<Identity>()->Set(InstanceID{IdentifierType::Warp, 0}, 0);
    GetOrAdd<TraitTouchable>();
    if (!Get<Collider>()) object->Add<BoxCollider>();
    // Only a box gets the fixed size. A collider of another shape stays as the template has it.
    if (auto box = Get<BoxCollider>()) box->size = {1, 6, 1};
    Get<Collider>()->isTrigger = true;
    object->tag = "Warp";
}

// A point half a unit in front of the object's face: with a z scale of 1, it is 1 unit from the
// centre.
Vec3 Warp::GetPhysicPos() const { return object->WorldPosition() + object->Forward() * (object->scale.z / 2 + 0.5f); }

bool Warp::IsEnteredAt(Vec3 place) {
    constexpr float bodyReach = 0.45f; // from a character's centre to the corners of its box
    const Bounds box = Get<Collider>()->WorldBounds();
    // Taking y from the place itself makes the distance purely horizontal. If the box ends at x =
    // 1, a place at x = 1.4 is 0.4 away and counts as inside, while one at x = 1.5 doesn't.
    const Vec3 nearest{std::clamp(place.x, box.min.x, box.max.x), place.y, std::clamp(place.z, box.min.z, box.max.z)};
    return Length(place - nearest) < bodyReach;
}

void Warp::OnEnable() {
    constexpr double timeToStepClear = 1; // a delay, because a player who has just come in might otherwise leave again
    opensAt = Time::now + timeToStepClear;
}

void Warp::OnTriggerEnter(Ptr<Collider> other) {
    // An entry that comes too early is dropped, not postponed, so the player has to step out and
    // come in again. A lantern that reaches into the zone doesn't count as its carrier.
    if (Time::now <= opensAt || other->object->GetInParents<Lantern>()) return;
    auto who = GOHelper::FindTouchableObject(other->object);
    if (who && who->tag == "Player") StartRoutine(WarpAtEndOfFrame(who));
}

Routine Warp::WarpAtEndOfFrame(Ptr<SceneObject> player) {
    YIELD(WaitForEndOfFrame());
    while (!UIManager::Instance().IsBasicState()) { // leaving would close what is open, such as a new level's screen
        YIELD();
        // Checked only after a wait. If the UI is in its basic state from the start, the player
        // leaves without this test.
        if (!IsEnteredAt(player->WorldPosition())) co_return; // the player was only passing
    }
    OnWarp();
}

void Warp::OnWarp() {
    // On other floors, entering has no effect.
    if (floor != 0) return;
    if (auto arrow = exitIndicator ? exitIndicator->Find("DRT") : nullptr)
        Tween::Move(arrow, {0, 0, 0.5f}, 0.7f, TweenType::easeOutQuad);
    SoundManager::Instance().PlayOnTarget(0, "3D-Door-Open", 0.8f, /*loop=*/false, object);
    SceneHelper::LeaveBuilding(nullptr);
}

void Warp::OnTouch() {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    // Ignores the touch while the avatar may not move, or while the character is attached to a
    // prop.
    if (UIManager::Instance().IsAllowAvatarMove() &&
        !CharacterHelper::IsPropAttachedState(player->GetCurrentCharacterState()))
        CharacterHelper::PlayerActionEnter(player, object);
}
