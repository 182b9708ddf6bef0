/*
 * Runs one cast of the pond rod as a routine. DropCork starts FloatCork, which lets the cork
 * settle, then moves it each frame as the wheel, the line's tension, the fish's state and the
 * character's state demand. The wheel and the tension are only stored when callers set them, and
 * the routine reads them on its next step. The cast ends when Hook is called or the character
 * cancels or catches; the cork then flies back to the rod. Update separately watches for the
 * character leaving the fishing states.
 */
#include "characters/attachments/pond_fishingrod.h"
#include "characters/base/character_base.h"
#include "characters/states/work/character_state_pond_fishing.h"
#include "core/audio/sound_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/line_renderer.h"
#include "engine/render/material.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "world/fish/fish_manager.h"
#include "world/fish/pond_fish_object.h"

COMPONENT(PondFishingrod, RodWithCork)

Ptr<PondFishingrod> PondFishingrod::Of(Ptr<CharacterBase> character) {
    auto holder = RightHandItemOf(character);
    return holder ? holder->Get<PondFishingrod>() : nullptr;
}

bool PondFishingrod::IsFishing(E_CHARACTER_STATE state) {
    // Relies on the order of the enum: each pond fishing state must lie between these two.
    return state >= E_CHARACTER_STATE::POND_FISHING_CANCEL && state <= E_CHARACTER_STATE::POND_FISHING_NICE;
}

// ---- the fish

void PondFishingrod::AttachFishObject(int32_t fishRefID, Vec3 pondFishSpawnPoint) {
    auto row = Row<Blueprint::Fish>(fishRefID);
    pondFishController = FishManager::Instance().SpawnPondFish(row, corkObject, pondFishSpawnPoint);
}

Ptr<PondFishObject> PondFishingrod::GetFishObject() const {
    return pondFishController ? pondFishController->Object() : nullptr;
}

// Returns NONE while there is no fish, so IsFishAround and CanPressWheel are false then without a
// check of their own.
E_POND_FISH_STATE PondFishingrod::GetFishState() const {
    auto fish = GetFishObject();
    return fish ? fish->GetCurrentPondFishState() : E_POND_FISH_STATE::NONE;
}

bool PondFishingrod::IsFishAround() const { return GetFishState() == E_POND_FISH_STATE::RUN_AROUND; }

// Setting hookFish makes FloatCork leave its loop the next time it resumes and call AttachCork.
// The fish is a child of the cork by then, so it is carried along.
void PondFishingrod::Hook(int32_t fishRefID) {
    if (!GetFishObject()) AttachFishObject(fishRefID, GetCorkPosition());
    hookFish = true;
    auto fish = GetFishObject();
    fish->object->SetParent(corkObject);
    ResetLocal(fish->object);
    fish->EnqueueChangeState(New<PondFishStateCatched>());
}

// ---- the wheel

bool PondFishingrod::CanPressWheel() const {
    using enum E_POND_FISH_STATE;
    auto state = GetFishState();
    return state == SHAKE || state == RESIST || state == NOT_RESIST;
}

// wheelControlled stays true after the release. Until the first press, PullOrReleaseLine leaves
// the character's state alone.
void PondFishingrod::PressWheel() { wheelControlled = wheelPressed = true; }

void PondFishingrod::PullOrReleaseLine() {
    using enum E_CHARACTER_STATE;
    if (!wheelControlled || !actor->IsInState({POND_FISHING_HOLD, POND_FISHING_PULL, POND_FISHING_RELEASE})) return;
    // Runs every frame, but ChangeState refuses a state that the character is already in, so the
    // state isn't restarted. A resisting fish forces the release state even while the wheel is
    // pressed.
    if (wheelPressed && GetFishState() != E_POND_FISH_STATE::RESIST)
        actor->ChangeState(New<CharacterStatePondFishingPull>());
    else
        actor->ChangeState(New<CharacterStatePondFishingRelease>());
}

// ---- the cork

void PondFishingrod::DropCork(Vec3 place, Ptr<SceneObject> spotFX) {
    fishingSpotFX = spotFX;
    corkTargetPos = place;
    // Must be cleared before FloatCork starts, or IsCastOver would end the new cast at once.
    hookFish = false;
    DetachCork(place);
    SoundManager::Instance().PlayPosition(-1, "3D-Water-Select", /*volume=*/0.8f, /*loop=*/false, place);
    // A routine left from an earlier cast would move the same cork.
    StopAllRoutines();
    StartRoutine(FloatCork());
}

bool PondFishingrod::IsCastOver() const {
    using enum E_CHARACTER_STATE;
    return hookFish || actor->IsInState({POND_FISHING_CANCEL, POND_FISHING_CATCH});
}

// The cork swings by `height` both up and down. `speed` is in radians per second: 3 gives one
// swing in about 2.1 seconds.
static Vec3 BobbingOffset(float height, float speed) { return {0, height * float(std::sin(speed * Time::now)), 0}; }

Routine PondFishingrod::FloatCork() {
    constexpr float settlingTime = 3, settlingSpeed = 10;
    PlayFxEffect(corkTargetPos);
    // While the cork settles, a pressed wheel doesn't change the character's state, because only
    // the next loop calls PullOrReleaseLine.
    for (double droppedAt = Time::now; !IsCastOver() && Time::now - droppedAt < settlingTime;) {
        ShowTension();
        UpdateCorkPosition(corkTargetPos + BobbingOffset(0.05f, 3), /*angle=*/0, settlingSpeed);
        YIELD();
    }
    // NextCorkMove uses this height, so it must be measured before the second loop.
    floatingHeight = GetCorkPosition().y;
    while (!IsCastOver()) {
        PullOrReleaseLine();
        ShowTension();
        auto [target, speed] = NextCorkMove();
        UpdateCorkPosition(target, /*angle=*/0, speed);
        Vec3 cork = GetCorkPosition();
        // The effect follows the cork across the water but keeps one height, so it doesn't bob.
        if (fishingSpotFX) fishingSpotFX->SetWorldPosition({cork.x, floatingHeight, cork.z});
        YIELD();
    }
    PlayFxEffect(GetCorkPosition());
    AttachCork();
}

// Returns where the cork should move, and how fast. A pressed wheel reels it in, more slowly if the line is tight.
// While the fish resists, the cork stays where it is, or drifts back if the wheel is released.
PondFishingrod::CorkMove PondFishingrod::NextCorkMove() const {
    using enum E_CHARACTER_STATE;
    constexpr float atOnce = 10, driftSpeed = 0.3f, slackest = 1;
    constexpr Vec3 down{0, -1, 0};
    auto afloat = [&](Vec3 place) { return Vec3{place.x, floatingHeight, place.z} + BobbingOffset(0.05f, 20); };
    auto fish = GetFishState();
    bool resists = fish == E_POND_FISH_STATE::RESIST;
    if (!actor->IsInState({POND_FISHING_PULL, POND_FISHING_RELEASE})) {
        if (fish == E_POND_FISH_STATE::SHAKE) return {afloat(corkTargetPos) + down * 0.2f, atOnce};
        return {corkTargetPos + BobbingOffset(0.02f, 5) + down * 0.1f, atOnce};
    }
    Vec3 cork = GetCorkPosition();
    if (wheelPressed && resists) return {afloat(cork), atOnce};
    // Tension 1 gives a speed of 0.2, tension 2 gives 0.15, and tension 100 gives 0.101. The lower
    // limit of 1 prevents a division by zero.
    if (wheelPressed) return {afloat(actor->object->WorldPosition()), 0.1f / std::max(tension, slackest) + 0.1f};
    // Without a controller the fish's state is NONE, so `resists` can't be true. The release state
    // alone then makes the cork drift back.
    bool isPeersFish = !pondFishController && actor->IsInState({POND_FISHING_RELEASE});
    if (resists || isPeersFish) return {afloat(MoveTowards(cork, corkTargetPos, driftSpeed * Time::delta)), atOnce};
    // The wheel is released and the fish doesn't resist: the cork returns to where it was dropped,
    // at a speed from 0.1 to 0.11.
    return {corkTargetPos + BobbingOffset(0.05f, 15) + down * 0.1f, 0.0001f * tension + 0.1f};
}

// A tension of 50 gives the colour halfway to red: (0.85, 0.35, 0.35).
void PondFishingrod::ShowTension() {
    constexpr Color normal{0.7f, 0.7f, 0.7f, 1}, breaking{1, 0, 0, 1};
    for (auto& material : lineRenderer->OwnMaterials())
        material->SetColor(Material::MainColor, Lerp(normal, breaking, tension * 0.01f));
}

// ---- putting the rod away

void PondFishingrod::Update() {
    RodWithCork::Update();
    bool isFishing = IsFishing(actor->GetCurrentCharacterState());
    // The exchange stores this frame's value and returns the last one, so this happens only on the
    // change from fishing to not fishing. A rod whose character hasn't begun to fish is kept.
    // Leave this as the last step, because putting the rod away destroys this component.
    if (std::exchange(wasFishing, isFishing) && !isFishing) PutAway(actor, /*playAnim=*/false);
}

void PondFishingrod::OnDestroy() {
    // Removes the fish first, because it may be attached to the cork.
    if (pondFishController && GetFishState() != E_POND_FISH_STATE::DISAPPEAR)
        FishManager::Instance().Despawn(pondFishController->ID());
    RodWithCork::OnDestroy();
}
