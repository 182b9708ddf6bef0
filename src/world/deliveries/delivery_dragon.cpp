/*
 * Plays a dragon's delivery trip: idling, flying off with a lemur, staying away and landing.
 * PlayDelivering picks the phase from the boat's times. PlayReady and PlayArrive queue the long
 * routines on the TraitRoutineQ and set the state at once, so that a repeated call doesn't queue
 * them twice. A TraitTimeTrigger starts the landing when it is due. Stop and OnDisable cut
 * routines short, so they also remove the lemur and the transparency.
 */
#include "world/deliveries/delivery_dragon.h"
#include "core/game/server_clock.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "state/orders/boat_data.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"

COMPONENT(DeliveryDragon, Component, (anim, seat, fxIdle, fxStart, fxEnd))

float DeliveryDragon::LengthOf(const std::string& clip) const { return anim->State(clip)->Length(); }

// ---- visibility

void DeliveryDragon::SetActive(bool active) {
    object->SetActive(active);
    if (!active) return;
    // TakeOff and PlayDelivering switch off just the model, so activating the object alone
    // wouldn't bring it back.
    anim->object->SetActive(true);
    SetVisibleEffects(false, false, false);
}

void DeliveryDragon::SetVisibleEffects(bool idle, bool start, bool end) {
    fxIdle->SetActive(idle);
    fxStart->SetActive(start);
    fxEnd->SetActive(end);
}

void DeliveryDragon::Hide() {
    SetActive(false);
    state = DragonState::None;
}

void DeliveryDragon::PlayIdle(bool noFade) {
    if (state == DragonState::Idle) return;
    SetActive(true);
    SetVisibleEffects(/*idle=*/true, false, false);
    // Without a playing clip, there is nothing to fade from.
    if (noFade || !anim->IsPlaying())
        anim->Play("idle01");
    else
        anim->CrossFade("idle01");
    state = DragonState::Idle;
}

// ---- rider

void DeliveryDragon::SpawnLemur(const std::string& clip) {
    DespawnLemur();
    lemur = CreatureManager::Instance().New();
    lemur->SpawnNonPhysics(-1, "lemurA01", "AnimSet_lemur_dragon", /*isOutdoor=*/true, seat, /*attachAsChild=*/true);
    // Without an object, there is nothing to dress or animate. The lemur stays set, so
    // DespawnLemur still removes it later.
    if (!lemur->Object) return;
    constexpr std::pair<const char*, const char*> outfit[] = {{"Head", "tool_snorkeling01"},
        {"Neck", "tool_snorkeling02"}, {"Spine1", "tool_snorkeling03"}, {"L Foot", "tool_snorkeling04"},
        {"R Foot", "tool_snorkeling05"}};
    for (auto [bone, item] : outfit) lemur->Object->EquipSocketItem(bone, -1, item);
    lemur->PlayAnimation(clip);
}

void DeliveryDragon::DespawnLemur() {
    // The member is cleared before the creature is destroyed, so it doesn't refer to a destroyed
    // lemur.
    if (lemur) CreatureManager::Instance().Destroy(std::exchange(lemur, nullptr)->ID());
}

void DeliveryDragon::SetAlpha(float alpha) { GOHelper::SetAlpha(object, alpha); }

// ---- trip

void DeliveryDragon::PlayReady() {
    // Relies on the order of DragonState: a state after Idle ignores the call, so a take-off under
    // way isn't queued again.
    if (state > DragonState::Idle) return;
    SetActive(true);
    GetOrAdd<TraitRoutineQ>()->Enqueue(TakeOff());
    state = DragonState::Ready;
}

Routine DeliveryDragon::TakeOff() {
    constexpr float fade = 0.3f, vanishing = 2, restOfClip = 3;
    anim->CrossFade("ready01", fade);
    // Leaves the end of the clip for the next fade: a clip of 2 seconds is waited for 1.7 seconds.
    YIELD(WaitForSeconds(LengthOf("ready01") - fade));
    state = DragonState::Start;
    SpawnLemur("DeliveryEle_DragonA01_start");
    SetVisibleEffects(false, /*start=*/true, false);
    anim->CrossFade("start", fade);
    // The dragon starts to vanish 3 seconds before the end of the clip and needs 2, so it is gone
    // before the clip is over.
    YIELD(WaitForSeconds(LengthOf("start") - restOfClip));
    GOHelper::EnableAlpha(object, /*queueOffset=*/0); // includes the lemur on its back
    for (float alpha = 1; alpha > 0; alpha -= Time::delta / vanishing) {
        SetAlpha(alpha);
        YIELD();
    }
    GOHelper::DisableAlpha(object);
    state = DragonState::None;
    DespawnLemur();
    anim->Stop(); // otherwise, the clip would only pause
    anim->object->SetActive(false);
}

void DeliveryDragon::PlayArrive() {
    if (state == DragonState::End) return;
    SetActive(true);
    GetOrAdd<TraitRoutineQ>()->Enqueue(Land());
    state = DragonState::End;
}

Routine DeliveryDragon::Land() {
    constexpr float restOfClip = 1.5f, vanishing = 1;
    // Shows the model again, because TakeOff hides it at the end. If the device was asleep, that can happen after the
    // call to PlayArrive.
    anim->object->SetActive(true);
    SpawnLemur("DeliveryEle_DragonA01_end");
    SetVisibleEffects(false, false, /*end=*/true);
    anim->Play("end");
    YIELD(WaitForSeconds(LengthOf("end") - restOfClip));
    auto rider = lemur ? lemur->GetSceneObject() : nullptr;
    if (rider) {
        GOHelper::EnableAlpha(rider, /*queueOffset=*/0);
        // The lemur can be removed during a pause, so rider is tested again before each step.
        for (float alpha = 1; alpha > 0 && rider; alpha -= Time::delta / vanishing) {
            GOHelper::SetAlpha(rider, alpha);
            YIELD();
        }
    }
    DespawnLemur();
    PlayIdle(/*noFade=*/false);
}

void DeliveryDragon::Stop() {
    // A routine that is stopped doesn't reach its own cleanup. Without the next two calls, the
    // dragon could stay half transparent with the lemur on its back.
    GetOrAdd<TraitRoutineQ>()->StopAll();
    GOHelper::DisableAlpha(object);
    DespawnLemur();
}

// Times the landing so that it ends at `rewardAt`.
void DeliveryDragon::ScheduleArrival(DateTime rewardAt) {
    // With a landing clip of 4 seconds and a reward at 12:00:00, the landing starts at 11:59:56.
    GetOrAdd<TraitTimeTrigger>()->Run(
        rewardAt - Seconds(LengthOf("end")), GOAction<>::New(object)->OnLive([SELF] { PlayArrive(); }));
}

void DeliveryDragon::PlayDelivering(BoatData& boat) {
    SetActive(true);
    // Each call plans the landing anew, so one that was scheduled earlier is dropped first.
    GetOrAdd<TraitTimeTrigger>()->StopAll();
    if (boat.CoolTimeSkipped) {
        // TakeOff ends in the state None. From there the dragon has to land, whereas from other
        // states it goes to idle without a landing.
        const bool hasFlownOff = state == DragonState::None;
        Stop();
        return hasFlownOff ? PlayArrive() : PlayIdle(/*noFade=*/false);
    }
    const DateTime now = ServerClock->Now();
    const double away = (now - boat.DepartAt).Seconds(), left = (boat.RewardAt - now).Seconds();
    const bool takesOff = state == DragonState::Ready || state == DragonState::Start;
    // If ready01 lasts 2 seconds and start lasts 6, the take-off is still shown up to 5 seconds
    // after departure. A take-off that is already playing continues even after that limit.
    if (boat.IsTutorial || takesOff || away < LengthOf("ready01") + LengthOf("start") / 2) {
        PlayReady();
        return ScheduleArrival(boat.RewardAt);
    }
    if (left <= 0) return PlayIdle(/*noFade=*/false);
    // There is no time left for the whole clip, so the landing starts now and ends a little late:
    // with 3 seconds left and a clip of 4, it ends 1 second after RewardAt.
    if (left < LengthOf("end")) return PlayArrive();
    state = DragonState::Hidden;
    // Switches off just the model. Deactivating the object itself would run OnDisable, which stops
    // the timer that starts the landing.
    anim->object->SetActive(false);
    ScheduleArrival(boat.RewardAt);
}

void DeliveryDragon::OnDisable() {
    Component::OnDisable();
    anim->Stop();
    DespawnLemur();
    if (auto routines = Get<TraitRoutineQ>()) routines->StopAll();
    if (auto timer = Get<TraitTimeTrigger>()) timer->StopAll();
    GOHelper::MakeOpaque(object);
    state = DragonState::None;
}
