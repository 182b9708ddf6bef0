/*
 * Rolls a number, shows it on the prop, and sends it to the other players in multiplayer. `Play()`
 * rolls and sends, while `Play(int)` only shows, so using it for a received number sends nothing
 * back. Touch effects read the number through PropConditions, so it is set before they play; a
 * rotor gets it as its angle. The dice themselves send no OnPropFXPlay or OnPropFXStop.
 */
#include "world/effects/trait_prop_fx_dice.h"
#include "core/game/game_manager.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/time/local_clock.h"
#include "foundation/math/random.h"
#include "foundation/time/time_util.h"
#include "requests/social/peer_routes.h"
#include "world/action_points/trait_prop_anim_events.h"
#include "world/effects/trait_prop_fx_touch.h"
#include "world/objects/identity.h"
#include "world/traits/prop_conditions.h"
#include <algorithm>

COMPONENT(TraitPropFXDice, TraitPropFX, (rangeMin, rangeMax, simulateAnimEventOnLoad))
COMPONENT(TraitPropFXRotor, Component, (target, velocityLimit, accel, decel, accelTime, finalAngle))

static std::vector<Ptr<TraitPropFXTouch>> TouchEffectsOnSameObject(const Component& dice) {
    std::vector<Ptr<TraitPropFXTouch>> touches{dice.Get<TraitPropFXAnimTouch>(), dice.Get<TraitPropFXAnimSeqTouch>()};
    std::erase(touches, nullptr);
    return touches;
}

void TraitPropFXDice::SetDiceNumber(int number) { PropConditions::SetNumber("Dice", number); }

void TraitPropFXDice::OnLoadPool() {
    TraitPropFX::OnLoadPool();
    int day = Calendar::Of(LocalClock::Now() + LocalClock::UtcOffset()).day;
    // With a range of 1 to 6, day 17 gives 1 + 17 % 6 = 6. `max` keeps the divisor at 1 or more,
    // even if the range is empty.
    SetDiceNumber(rangeMin + day % std::max(rangeMax - rangeMin + 1, 1));
    if (simulateAnimEventOnLoad.empty()) return;
    for (auto& touch : TouchEffectsOnSameObject(*this))
        if (auto events = touch->anim ? touch->anim->Get<TraitPropAnimEvents>() : nullptr)
            events->SimulateEvent(simulateAnimEventOnLoad);
}

void TraitPropFXDice::Play() {
    int number = Random::Range(rangeMin, rangeMax + 1);
    // If no effect is free, the roll is dropped and the other players don't hear of it.
    if (Play(number) && GameManager->NetSync == NetSyncMode::Multi) SendNumberToOthers(number);
}

bool TraitPropFXDice::Play(int number) {
    for (auto& touch : TouchEffectsOnSameObject(*this)) {
        if (touch->IsPlaying()) continue;
        SetDiceNumber(number);
        touch->Play();
        return true;
    }
    auto rotor = Get<TraitPropFXRotor>();
    if (!rotor || rotor->IsPlaying()) return false;
    rotor->Play(number);
    return true;
}

void TraitPropFXDice::Stop() {
    for (auto& touch : TouchEffectsOnSameObject(*this)) touch->Stop();
}

void TraitPropFXDice::SendNumberToOthers(int number) const {
    using namespace NetworkHelper::P2P;
    constexpr int64_t syncID = 0;
    auto owner = object->GetInParents<Identity>();
    InstanceID id = owner ? owner->ID() : InstanceID::InvalidID;
    if (id.Type == IdentifierType::FieldDeco) SendFieldDecoDice(syncID, id.No, number);
    if (id.Type == IdentifierType::Furniture) SendFurnitureDice(syncID, id.No, number);
    if (id.Type == IdentifierType::Facility) SendFacilityDice(syncID, id.No, number);
}

// ---- the rotor

void TraitPropFXRotor::Play(int angle) {
    // Set before the spin, so that `OnEnable` shows the result if the rotor is hidden halfway and
    // shown again.
    finalAngle = float(angle);
    StopAllRoutines();
    StartUnlessRunning(spinning, Spin());
}

void TraitPropFXRotor::TurnTo(float yaw) const {
    Vec3 angles = target->Angles();
    target->SetAngles({angles.x, yaw, angles.z});
}

Routine TraitPropFXRotor::Spin() {
    float speed = 0, yaw = target->Angles().y;
    for (float time = 0; time < accelTime; time += Time::unscaledDelta) {
        YIELD();
        // With the default values, the limit of 3000 is reached after 2.5 of the 3 seconds.
        speed = std::min(speed + accel * Time::unscaledDelta, velocityLimit);
        yaw = WrapAngle(yaw + speed * Time::unscaledDelta);
        TurnTo(yaw);
    }

    // From 3000 degrees per second, the default `decel` takes 3000 / 250 = 12 seconds to stop,
    // over 3000 * 12 / 2 = 18000 degrees. `decel` must be negative, or the stop time isn't
    // positive.
    const float stopTime = -speed / decel, reach = speed * stopTime / 2;
    // How far a full stop would overshoot the goal. With yaw 90, a reach of 18000 and a goal of
    // 30, it is 18060 modulo 360 = 60, so the slowdown ends after 17940 degrees.
    const float beyondGoal = WrapAngle(yaw + reach - finalAngle - 180) + 180; // 0 to 360
    // The time limit is needed because `covered` shrinks again after `stopTime`, so a frame that
    // skips the peak might never meet the distance.
    for (float time = 0, covered = 0; covered < reach - beyondGoal && time < stopTime;) {
        TurnTo(yaw + covered);
        YIELD();
        time += Time::unscaledDelta;
        covered = speed * time + decel * time * time / 2;
    }
    // Removes what is left, since a frame rarely ends exactly on the goal. If the reach is shorter
    // than the overshoot, the slowdown is skipped and the target jumps here.
    TurnTo(finalAngle);
}
