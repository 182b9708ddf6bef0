/*
 * Spawns a bird on a nest point and runs its behaviour as one routine at a time: idling, the alarm
 * or flying out. Update switches an idling bird to the alarm when the player comes near, and the
 * alarm goes back to idling under another tag, so it can't be triggered twice. A dismissed bird
 * moves to a separate list, which frees the nest for a new one and lets OnDestroy remove both.
 */
#include "world/effects/cue_bird_nest.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"
#include "world/objects/go_helper.h"

COMPONENT(CueBirdNest, Component)

static Routine BirdIdle(Ptr<CreatureObject> bird) {
    for (;;) {
        YIELD(WaitForSeconds(Random::Range(5.f, 15.f)));
        // The upper bound of an integer Range is excluded, so the draw is 0 or 1. PlayAnimation
        // returns the clip's length, so the next pause begins when the clip has ended.
        YIELD(WaitForSeconds(bird->PlayAnimation(Random::Range(0, 2) == 0 ? "idle02_random" : "idle03_random")));
    }
}

static Routine BirdAlarm(Ptr<CreatureObject> bird) {
    constexpr int noLongerWatchful = 0;
    YIELD(WaitForSeconds(bird->PlayAnimation("alarm01")));
    bird->ChangeState(BirdIdle(bird), noLongerWatchful);
}

static Routine BirdFlyOut(Ptr<CreatureObject> bird, InstanceID id) {
    constexpr float fadeTime = 1;
    // The fade covers the last second of the clip: with a clip of 3 seconds, it starts after 2.
    YIELD(WaitForSeconds(bird->PlayAnimation("flyout") - fadeTime));
    GOHelper::EnableAlpha(bird->object, 0);
    YIELD(GOHelper::FadeAlpha(bird->object, 1, 0, fadeTime, TweenType::linear));
    CreatureManager::Instance().Destroy(id);
}

bool CueBirdNest::HasBird() const { return currentBird && currentBird->Object; }

void CueBirdNest::AppearBird(Ptr<SceneObject> nestPoint) {
    if (HasBird()) return;
    DisappearBird(); // removes a previous bird whose object was destroyed with its nest
    ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_Gonzales01_Appear", nestPoint);
    currentBird = CreatureManager::Instance().New();
    currentBird->SpawnNonPhysics(-1, "Gonzales", "", /*isOutdoor=*/true, nestPoint, /*attachAsChild=*/true);
    currentBird->SetAnimIdle("idle01", /*autoIdle=*/true);
    currentBird->ChangeState(BirdIdle(currentBird->Object), TagIdle);
}

void CueBirdNest::DisappearBird() {
    auto bird = std::exchange(currentBird, nullptr);
    if (!bird) return;
    // Without an object there is nothing left to animate, so the creature's entry is removed at
    // once.
    if (!bird->Object) return CreatureManager::Instance().Destroy(bird->ID());
    std::erase(leavingBirds, nullptr);
    leavingBirds.push_back(bird);
    bird->ChangeState(BirdFlyOut(bird->Object, bird->ID()), TagFlyout);
}

void CueBirdNest::Update() {
    constexpr double watchInterval = 5;
    // The time is noted only while there is a bird, so one that lands after a long gap is checked
    // on the next Update.
    if (Time::unscaled - lastWatchdAt <= watchInterval || !HasBird()) return;
    lastWatchdAt = Time::unscaled;
    auto bird = currentBird->Object;
    if (bird->GetCurrentStateTag() == TagIdle && BirdSeesPlayer()) bird->ChangeState(BirdAlarm(bird), TagAlarm);
}

bool CueBirdNest::BirdSeesPlayer() const {
    constexpr float range = 5, leastAhead = 0.3f;
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return false;
    auto bird = currentBird->GetSceneObject();
    Vec3 toPlayer = player->object->WorldPosition() - bird->WorldPosition();
    // Distance ignores height. The product isn't normalized, so leastAhead is a length: a player 3
    // to the side and 0.2 ahead is in range but goes unseen.
    return Length(Vec2{toPlayer.x, toPlayer.z}) < range && Dot(bird->Forward(), toPlayer) > leastAhead;
}

void CueBirdNest::OnDestroy() {
    leavingBirds.push_back(currentBird);
    for (auto& bird : leavingBirds)
        if (bird) CreatureManager::Instance().Destroy(bird->ID());
}
