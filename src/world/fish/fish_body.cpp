/*
 * Gives fish their model, animation, colour and movement, and holds the shared steps of fish at a
 * cork. Nothing moves until the model is loaded: OnModelLoaded prepares the clips, enters the
 * first state and releases the queue of waiting state changes. From then on, each Update steps the
 * state, which sets targets and calls Move, and then lets the physics follow. The coming and
 * leaving states at the end drive a FishAtCork through the same calls.
 */
#include "world/fish/fish_body.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "protocol/fish.h"
#include "world/creatures/animal_clips.h"
#include "world/traits/trait_routine_q.h"

COMPONENT(FishBody, ModelHolder)
COMPONENT(FishAtCork, FishBody)

void FishBody::SetSpecies(const Blueprint::Fish& row) {
    SetResourceInfo({.kind = ModelKinds::fish, .name = row.Name, .id = row.ID, .bundleNumber = 0});
}

void FishBody::Awake() {
    ModelHolder::Awake();
    useGravity = false;
    rotationSpeed = 3;
    routineQ = GetOrAdd<TraitRoutineQ>();
    // State changes that are queued before the model is loaded wait here until OnModelLoaded
    // resumes the queue.
    routineQ->Pause();
}

void FishBody::OnEnable() {
    ModelHolder::OnEnable();
    if (IsLoaded()) After(0, [SELF] { PlayAnim(); }); // waits, because the model is enabled after this component
}

void FishBody::Update() {
    ModelHolder::Update();
    if (IsLoaded()) UpdateFish();
}

void FishBody::UpdateFish() {
    // The state goes first, so the physics already uses the position it sets in this frame.
    StepState();
    if (HasSomewhereToGo()) UpdatePhysics(/*smooth=*/true);
}

// ---- the model

void FishBody::OnModelLoaded() {
    // The clips must be ready before the first state, which may start an animation on entering.
    // The queue resumes last, so queued states come after the first one.
    modelAnim = AnimalClips::PrepareClipPlayer(Model(), ResourceInfo().bundleNumber, "AnimSet_" + GetModelName());
    EnterFirstState();
    routineQ->Resume();
}

void FishBody::OnFreeResource() {
    stateManager->ReleaseState();
    routineQ->StopAll();
    // With modelAnim null, later calls of ChangeAnimation just note the name and return 0.
    if (auto anim = std::exchange(modelAnim, nullptr)) anim->ReturnToRestPose();
}

float FishBody::ChangeAnimation(const std::string& animName, bool reset, float normalizedTime) {
    constexpr float crossFadeTime = 0.3f;
    // Stored even if there is no such clip yet, so that PlayAnim can start it later.
    currentAnimName = animName;
    auto clip = modelAnim ? modelAnim->State(animName) : nullptr;
    if (!clip) return 0;
    clip->speed = animSpeed;
    float seconds = AnimalClips::Play(*modelAnim, animName, reset || !modelAnim->IsPlaying(), crossFadeTime);
    if (normalizedTime > 0) clip->SetNormalizedTime(normalizedTime);
    return seconds;
}

void FishBody::PlayAnim() {
    if (modelAnim && !modelAnim->IsPlaying()) ChangeAnimation(currentAnimName, /*reset=*/true);
}

void FishBody::StopAnim() {
    if (modelAnim) modelAnim->Stop();
}

static std::vector<Ref<Material>> SkinOfFish(Ptr<SceneObject> model) {
    auto renderer = model ? model->GetInChildren<Renderer>() : nullptr;
    return renderer ? renderer->OwnMaterials() : std::vector<Ref<Material>>();
}

void FishBody::SetColor(Color color) {
    constexpr float unchanged = GameConfig::Contents::FishColorInAir.r; // this grey shows the model's own colours
    for (auto& material : SkinOfFish(Model()))
        material->SetColor(
            Material::MainColor, {color.r / unchanged, color.g / unchanged, color.b / unchanged, color.a});
}

void FishBody::SetAlpha(float alpha) {
    for (auto& material : SkinOfFish(Model())) {
        Color color = material->GetColor(Material::MainColor);
        material->SetColor(Material::MainColor, {color.r, color.g, color.b, alpha});
    }
}

// ---- the states

void FishBody::ChangeState(Ref<FishStateBase> state) {
    // The state needs its fish before ChangeState, because entering it already uses the pointer.
    state->SetFish(this);
    stateManager->ChangeState(state);
}

void FishBody::EnqueueChangeState(Ref<FishStateBase> state) {
    routineQ->Enqueue([fish = Ptr(this), state] { fish->ChangeState(state); });
}

int FishBody::StateID() const {
    auto state = stateManager->GetCurrentState();
    return state ? state->ID : 0;
}

float FishBody::GetCurrentFishStateTime() const {
    auto state = stateManager->GetCurrentState();
    return state ? state->StateTime() : 0;
}

// ---- swimming

void FishBody::PlaceAt(Vec3 place) {
    // Positions on the ground are Vec2, so the y of currentPosition is the z of the world. Height
    // is kept separately.
    SetPosition({place.x, place.z});
    SetHeight(place.y);
    ForceUpdatePhysics();
}

void FishBody::Move(float speed) {
    float step = speed * Time::delta;
    // A negative step would also give std::clamp a lower bound above the upper one, which isn't
    // allowed.
    if (step <= 0) return;
    currentPosition = MoveTowards(currentPosition, targetPosition, step);
    // Height gets the full step as well, independently of the movement on the ground.
    currentHeight += std::clamp(targetHeight - currentHeight, -step, step);
    transformChanged = true;
}

// ---- at a cork

void FishAtCork::LoadFX() {
    auto spawn = [&](const char* name, float behind) {
        auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, 0, name, object);
        effect->position = {0, 0, -behind};
        return effect;
    };
    glow = spawn("FX_fish_glow", 0);
    fx_move = spawn("FX_fish_move", 0.5f);
    fx_stream = spawn("FX_fish_stream1", 0.4f);
    for (auto& effect : {fx_move, fx_stream}) effect->SetActive(false);
}

void FishAtCork::ShowOutOfWater() {
    SetColor(GameConfig::Contents::FishColorInAir);
    SetWakeVisible(false);
    glow->SetActive(false);
}

void FishAtCork::PlaySwimming(float turnSpeed) {
    ChangeAnimation(SwimClip, /*reset=*/true);
    SetWakeVisible(true);
    rotationSpeed = turnSpeed;
}

// Takes the direction from the cork to the fish, turns it by `degrees` and goes `radius` along it.
// With 0 degrees, this is the point of the circle nearest to the fish. The result has the cork's
// height, and corkObject must be set.
Vec3 FishAtCork::PointBesideCork(float radius, float degrees) const {
    Vec3 cork = corkObject->WorldPosition();
    Vec3 side = Normalized(Vec3{currentPosition.x - cork.x, 0, currentPosition.y - cork.z});
    if (side == Vec3()) side = Turned({0, 0, 1}, currentAngle); // the fish is right below the cork
    return cork + Turned(side, degrees) * radius;
}

void FishAtCork::StepAroundCork(float radius, float speed) {
    constexpr float degreesPerSecond = 250;
    // The target is moved ahead of the fish again in every call, by 5 degrees for a frame of 0.02
    // seconds, so the fish keeps circling. As the target lies on the circle, it also corrects the
    // distance.
    UpdateTargetPosition(PointBesideCork(radius, degreesPerSecond * Time::delta));
    Move(speed);
}

// ---- coming and leaving

void FishStateComing::ComeFrom(Vec3 start) {
    fish->PlaceAt(start);
    if (fish->corkObject) fish->UpdateTargetPosition(fish->corkObject->WorldPosition(), /*distance=*/1);
    fish->SetColor(GameConfig::Contents::FishColorInWater);
    fish->PlaySwimming();
}

// OnNearCork is called in every frame within 0.3 units, until the state changes.
void FishStateComing::Update() {
    constexpr float nearEnough = 0.3f;
    if (fish->DistanceToTarget() < nearEnough)
        OnNearCork();
    else
        fish->Move(fish->walkSpeed);
}

void FishStateLeaving::Enter() {
    constexpr float onwards = 8, back = -10;
    fish->UpdateTargetPosition(dueToLifetime ? onwards : back);
    fish->ChangeAnimation(FishBody::SwimClip, /*reset=*/true);
    fish->rotationSpeed = 5;
    GOHelper::EnableAlpha(fish->Model(), 0);
}

void FishStateLeaving::Update() {
    constexpr float fadesFrom = 0.6f, goneAfter = 2, speed = 3;
    constexpr float alphaInWater = GameConfig::Contents::FishColorInWater.a;
    // The fade runs from 0.6 to 1.6 seconds, and the fish stays invisible until 2. At 1.1 seconds,
    // `faded` is 0.5; the curve has then covered 0.75 of its way, so a quarter of alphaInWater is
    // left.
    float time = StateTime(), faded = std::clamp(time - fadesFrom, 0.f, 1.f);
    fish->SetAlpha(TweenCurve(TweenType::easeOutQuad, alphaInWater, 0, faded));
    if (time > goneAfter)
        OnGone();
    else
        fish->Move(speed);
}
