/*
 * Moves the cork of a fishing rod between rod and water, and links it to the fish. DropCork
 * detaches the cork and spawns a flock with a target fish. From then on, Update follows the
 * character's state: it moves the cork on the water, or returns it to the rod and gets rid of the
 * flock. Control also runs the other way, as the target fish's state and the end of the fight
 * change the character's state. `lastState` holds the latest fishing state of earlier updates and
 * decides how the fishing ends.
 */
#include "characters/attachments/fishingrod.h"
#include "characters/players/player_character.h"
#include "characters/states/work/character_state_fishing.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/line_renderer.h"
#include "engine/tween/tween.h"
#include "protocol/fish.h"
#include "state/avatar/fishing_records.h"
#include "world/cached_scene_objects.h"
#include "world/fish/fish_manager.h"
#include "world/fish/fish_object.h"

COMPONENT(RodWithCork, Component)
COMPONENT(Fishingrod, RodWithCork)

// ---- the cork and its line

Ptr<SceneObject> RodWithCork::RightHandItemOf(Ptr<CharacterBase> character) {
    auto held = character ? character->GetEquipment(EquipmentSocket::RightHand) : nullptr;
    return held ? held->SceneObject : nullptr;
}

// Uses the socket of the right hand, because the left hand may hold another item.
void RodWithCork::PutAway(Ptr<CharacterBase> character, bool playAnim) {
    auto holder = RightHandItemOf(character);
    // Checks for a rod first, so any other item in the right hand stays there.
    if (holder && holder->Get<RodWithCork>())
        character->ChangeSocketItem(EquipmentSocket::RightHand, nullptr, playAnim);
}

void RodWithCork::Awake() {
    Component::Awake();
    corkObject = GOHelper::FindChild(object, "cork_helper");
    rodTip = GOHelper::FindChild(object, "fishrodhelp");
    lineRenderer = GOHelper::FindChild(object, "line")->Get<LineRenderer>();
    lineRenderer->SetEnabled(false);
    // The parent and the local pose are recorded while the cork is still on the rod, because
    // DetachCork changes them. AttachCork and OnDestroy return to them.
    fishingrodRoot = corkObject->Parent();
    restPosition = corkObject->position;
    restRotation = corkObject->rotation;
}

void RodWithCork::OnDestroy() {
    Component::OnDestroy();
    if (!corkObject) return;
    // With its place on the rod gone, the cork can't be put back. It may hang from the character,
    // so it must be destroyed separately.
    if (!fishingrodRoot) return Destroy(corkObject);
    // A flight still running would overwrite the rest position set below.
    Tween::CancelAll(corkObject);
    corkObject->SetParent(fishingrodRoot);
    corkObject->position = restPosition;
    corkObject->rotation = restRotation;
    corkObject->scale = {1, 1, 1};
    SetCorkFloating(false);
}

void RodWithCork::SetCorkFloating(bool on) {
    constexpr float enlarged = 3; // makes the cork visible from a distance
    corkObject->Find("Cork")->scale = Vec3{1, 1, 1} * (on ? enlarged : 1);
    lineRenderer->SetEnabled(on);
}

void RodWithCork::PlayFxEffect(Vec3 physic_pos) {
    ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, 0, "FX_fish_splash1", nullptr)->SetWorldPosition(physic_pos);
}

void RodWithCork::DetachCork(Vec3 place) {
    isAttached = false;
    Tween::CancelAll(corkObject);
    // As a child of the character instead of the rod, the cork doesn't swing with the rod.
    corkObject->SetParent(actor->object);
    corkObject->SetWorldPosition(place);
    // The cork is already at `place`, so a speed of 0 is enough. The call sets its angle and the
    // end points of the line before the line becomes visible.
    UpdateCorkPosition(place, /*angle=*/0, /*speed=*/0);
    SetCorkFloating(true);
}

void RodWithCork::AttachCork() {
    constexpr float flightTime = 0.6f, heightOfArc = 1.5f;
    // UpdateCorkOnRod calls this at each update, but only the first call after DetachCork starts a
    // flight.
    if (std::exchange(isAttached, true)) return;
    corkObject->SetParentInPlace(fishingrodRoot);
    corkObject->rotation = restRotation;
    auto fly = [cork = corkObject, rod = fishingrodRoot, from = GetCorkPosition(), to = restPosition](float share) {
        // Lerp fades the raised start out again, so the extra height is 4 * 1.5 * share * (1 -
        // share): 0 at both ends and 1.5 halfway.
        Vec3 above = from + Vec3{0, 4 * heightOfArc * share, 0}; // in world coordinates, because the rod swings
        cork->position = Lerp(rod->ToLocal(above), to, share);
    };
    Tween::Value(corkObject, 0, 1, flightTime, TweenType::easeInOutQuad, fly);
    SetCorkFloating(false);
}

void RodWithCork::UpdateCorkPosition(Vec3 place, float angle, float speed) {
    // Limits the step: at speed 10 and a frame of 0.02 seconds, the cork moves at most 0.2.
    corkObject->SetWorldPosition(MoveTowards(GetCorkPosition(), place, speed * Time::delta));
    corkObject->SetWorldAngles({0, angle + 90, 0});
    lineRenderer->points = {rodTip->WorldPosition(), GetCorkPosition()};
}

// ---- the rod for open water

Ptr<Fishingrod> Fishingrod::Of(Ptr<CharacterBase> character) {
    auto holder = RightHandItemOf(character);
    return holder ? holder->Get<Fishingrod>() : nullptr;
}

bool Fishingrod::IsFishing(E_CHARACTER_STATE state) {
    // Relies on the order of the enum. A fishing state must lie between these two, and no other
    // state may.
    return state >= E_CHARACTER_STATE::FISHING_CANCEL && state <= E_CHARACTER_STATE::FISHING_STORAGE;
}

void Fishingrod::DropCork(Vec3 place, int32_t fishRefID, Blueprint::FishHabitat habitat) {
    // While the cork is out, another call only plays the sound. It neither moves the cork nor
    // spawns a second flock.
    if (IsCorkAttached()) {
        wasCast = true;
        corkTargetPos = place;
        targetFishRefID = fishRefID;
        DetachCork(place);
        PlayFxEffect(place);
        flockController = FishManager::Instance().SpawnFishFlock(corkObject, fishRefID, habitat);
        targetFish = flockController->GetTargetFish();
        nibbleTime = FishingRecords::MyGrade()->FishNibbleTime;
    }
    SoundManager::Instance().PlayPosition(-1, "3D-Water-Select", /*volume=*/0.8f, /*loop=*/false, place);
}

bool Fishingrod::CanFishTimeStart() const {
    return targetFish && targetFish->GetCurrentFishState() == E_FISH_STATE::RUN_AROUND;
}

void Fishingrod::InitAnimation(Ptr<SceneObject> fishrodObject) {
    auto source = fishrodObject->Get<ClipPlayer>();
    if (!source) return;
    source->playsAutomatically = false;
    source->posesOnlyWhenSeen = true;
    for (auto& part : fishrodObject->GetAllInChildren<ClipPlayer>()) {
        // The parts get the clips of the rod's own player under the same names. The source is left
        // out, since it has them already.
        if (part != source)
            for (auto& state : source->States()) part->AddClip(state->clip, state->name);
        SetAnimationSpeed(part, 1);
    }
}

void Fishingrod::SetAnimationSpeed(Ptr<ClipPlayer> animation, float speed) {
    if (animation) animation->SetSpeed(speed);
}

void Fishingrod::Update() {
    using enum E_CHARACTER_STATE;
    RodWithCork::Update();
    auto holder = actor;
    auto state = holder->GetCurrentCharacterState();
    // After a cast, the character must leave fishing through FISHING_STORAGE. If it goes straight
    // from FISHING_HOLD to a state outside fishing, the rod is put away without an animation. A
    // rod not yet cast stays in the hand.
    bool isBrokenOff = wasCast && !IsFishing(state) && lastState != FISHING_STORAGE;
    if (isBrokenOff) return PutAway(holder, /*playAnim=*/false);
    // Also relies on the order of the enum: the states from FISHING_HOLD to FISHING_LOOPING_TAKE
    // have the cork on the water.
    if (state >= FISHING_HOLD && state <= FISHING_LOOPING_TAKE)
        UpdateCorkOnWater(state);
    else
        UpdateCorkOnRod(state);
    // Must come last, because the functions above compare the current state with the previous one.
    // States outside fishing aren't stored, so the test for a broken-off cast still sees how
    // fishing ended.
    if (IsFishing(state)) lastState = state;
}

void Fishingrod::OnDestroy() {
    RemoveTargetAndDismissFlock(); // first, because the fish may be attached to the cork
    RodWithCork::OnDestroy();
}

void Fishingrod::UpdateCorkOnWater(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    constexpr float corkSpeed = 10;
    // Must precede the next line, because it may advance `corkAngle`.
    Vec3 place = NextCorkPosition(state);
    UpdateCorkPosition(place, corkAngle, corkSpeed);
    if (state == FISHING_HOLD) ReactToTargetFish();
    // `lastState` still holds the previous state here, so the fish is attached only in the first
    // update of the fight.
    if (state == FISHING_FIGHT && lastState != FISHING_FIGHT) FishFight();
    if (state == FISHING_LOOPING_TAKE) EndFight();
}

// Returns the cork's next position. Depending on the state, the cork bobs, trembles, is pulled under water, or is
// dragged in circles.
Vec3 Fishingrod::NextCorkPosition(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    constexpr Vec3 up{0, 1, 0};
    // The cork moves 0.05 up and down. A speed of 15 gives about 2.4 waves per second, and 3 gives
    // about one in two seconds.
    auto wave = [&](float speed) { return up * (0.05f * std::sin(speed * animTimer)); };
    auto circle = [&](float radius, float degreesPerSecond) {
        Vec3 outwards = Turned({0, 0, radius}, corkAngle);
        // Advances the angle for the next frame. 350 degrees per second is almost one turn per
        // second.
        corkAngle += degreesPerSecond * Time::delta;
        return outwards;
    };
    animTimer += Time::delta;
    switch (state) {
    case FISHING_SHAKE: return corkTargetPos + wave(15) - up * 0.1f;
    case FISHING_FIGHT: return corkTargetPos - up * 0.2f;
    case FISHING_LOOPING: return corkTargetPos + wave(3) + circle(0.5f, 350) - up * 0.3f;
    // Starts from where the cork is now, not from `corkTargetPos` as in the other states, so the
    // offsets add up from frame to frame.
    case FISHING_LOOPING_TAKE: return GetCorkPosition() + circle(0.15f, 600) - up * 0.13f;
    default: return corkTargetPos + wave(3);
    }
}

void Fishingrod::ReactToTargetFish() {
    if (!targetFish) return;
    auto state = targetFish->GetCurrentFishState();
    if (state == E_FISH_STATE::SHAKE) {
        actor->ChangeState(New<CharacterStateFishingShake>());
        flockController->DismissFlock(targetFish);
    } else if (state == E_FISH_STATE::DISAPPEAR) {
        actor->ChangeState(New<CharacterStateFishingCancel>());
    } else if (CanFishTimeStart() && As<PlayerCharacter>(actor) && targetFish->GetCurrentFishStateTime() > nibbleTime) {
        targetFish->ChangeState(New<FishStateBite>(/*failed=*/targetFishRefID == 0));
    }
}

void Fishingrod::FishFight() {
    if (!targetFish) return;
    targetFish->object->SetParent(corkObject);
    // Comes after the change of parent, so that the reset pose is relative to the cork.
    ResetLocal(targetFish->object);
}

void Fishingrod::EndFight() {
    PlayFxEffect(GetCorkPosition());
    // An ID of 0 means there is no catch, so the fight ends in a cancel instead of a strike.
    if (targetFishRefID != 0)
        actor->ChangeState(New<CharacterStateFishingStrike>(targetFish));
    else
        actor->ChangeState(New<CharacterStateFishingCancel>());
}

void Fishingrod::UpdateCorkOnRod(E_CHARACTER_STATE state) {
    using enum E_CHARACTER_STATE;
    // After a strike, the fish counts as landed and is removed at once; otherwise it disappears by
    // its own state. In the second update of FISHING_CANCEL, `lastState` is FISHING_CANCEL too,
    // but by then the flock is gone and FishDisappear does nothing.
    bool isLanded = lastState == FISHING_STRIKE || lastState == FISHING_NICE;
    if (state == FISHING_CANCEL && !isLanded)
        FishDisappear();
    else if (state == FISHING_CANCEL || state == FISHING_STORAGE)
        RemoveTargetAndDismissFlock();
    AttachCork();
}

void Fishingrod::FishDisappear() {
    // Taking the pointer out makes later calls return at the next line, so the splash is shown
    // once per flock.
    auto flock = std::exchange(flockController, nullptr);
    if (!flock) return;
    if (auto fish = std::exchange(targetFish, nullptr)) {
        // The fish may be attached to the cork. It must leave before AttachCork, or it would fly
        // back to the rod with it.
        fish->object->SetParentInPlace(GameManager->Scene->FishGroup);
        fish->ChangeState(New<FishStateDisappear>(/*dueToLifetime=*/false));
    }
    flock->DismissFlock(nullptr);
    PlayFxEffect(GetCorkPosition());
}

// Immediately removes the target fish. The others swim away.
void Fishingrod::RemoveTargetAndDismissFlock() {
    // Reached from both UpdateCorkOnRod and OnDestroy, so a second call must find no flock.
    auto flock = std::exchange(flockController, nullptr);
    if (!flock) return;
    targetFish = nullptr;
    flock->DespawnTargetFish();
    flock->DismissFlock(nullptr);
}
