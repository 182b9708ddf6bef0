#include "world/landmarks/train.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_travel.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/vfx_light.h"
#include "world/environment/environment_controller.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"

COMPONENT(Train, Component, (socketObject, smokeEmitter))

Train::Train() = default;
Train::~Train() = default;

void Train::Awake() {
    GameManager->Scene->Train = this;
    for (auto& lights : object->GetAll<VFXLuminance>()) lights->SetEnabled(true);
    if (auto environment = GameManager->Scene->EnvironmentController)
        ApplyLuminance(environment->CurrentSetting().pointLightLuminance, environment->CurrentSetting().glowLuminance);
}

void Train::OnEnable() {
    if (inbound) return Destroy(object); // the train left while the town was hidden
    trainAnim = object->GetInChildren<ClipPlayer>();
    if (auto ground = GameManager->IsTownScene() ? GameManager->Scene->GetGround() : nullptr)
        clipX = ground->clipXRangeForTrain;
    HideInsideTunnels();
    if (HasTunnels()) SwitchLights(false);
    if (HasTunnels() && IsPassengerRiding()) character->Hide(); // the town was hidden: the train is back in the tunnel
    ChangeState(E_TRAIN_STATE::ARRIVAL);
}

void Train::Start() { PlayClipOfState(); } // repeated, because the ClipPlayer may have been enabled after the train

void Train::OnDestroy() {
    if (GameManager->Scene->Train == Ptr(this)) GameManager->Scene->Train = nullptr;
}

void Train::HideInsideTunnels() {
    if (!HasTunnels()) return;
    for (auto& renderer : object->GetAllInChildren<Renderer>())
        for (auto& material : renderer->OwnMaterials()) {
            if (material->ShaderName() != "Custom/Prop") continue;
            material->SetShader("Custom/Prop - HardClipX");
            material->SetVector("_XRange", {clipX.x, clipX.y, 0, 0});
        }
}

// ---- journey

void Train::ChangeState(E_TRAIN_STATE state) {
    constexpr Vec3 smokeVelocity{0, 9.62f, 0};
    bool isNew = std::exchange(trainState, state) != state;
    stateTimer = state == E_TRAIN_STATE::ARRIVAL ? ArrivalSecondsToSkip() : 0;
    if (state == E_TRAIN_STATE::NONE) return;
    PlayClipOfState();
    smokeEmitter->velocity = smokeVelocity;
    smokeEmitter->emits = state == E_TRAIN_STATE::DEPARTURE;

    auto& sounds = SoundManager::Instance();
    if (isNew && state == E_TRAIN_STATE::ARRIVAL)
        sounds.PlayOnTarget(-1, "3D-Train-Arrive", 0.7f, /*loop=*/false, object);
    if (isNew && state == E_TRAIN_STATE::DEPARTURE)
        sounds.PlayOnTarget(-1, "3D-Train-Depart", 0.8f, /*loop=*/false, object);
}

// Returns how many seconds of the arrival to skip. During that time, the train is still far behind the tunnel's mouth,
// and the player would only see the woods around the camera.
float Train::ArrivalSecondsToSkip() const {
    constexpr float leadIn = 8, step = 0.05f;
    auto clip = ClipOfState();
    if (!clip || !HasTunnels()) return 0;
    for (float time = 0; time < clip->Length(); time += step)
        if (XAt(time) > clipX.x - leadIn) return time;
    return 0;
}

Ref<ClipState> Train::ClipOfState() const {
    constexpr const char* clips[] = {"", "arrive", "idle", "start"}; // indexed by E_TRAIN_STATE
    return trainAnim->State(clips[size_t(trainState)]);
}

// Returns the train's x at that time of its clip. The clip itself moves the train only later in the frame.
float Train::XAt(float time) const {
    auto clip = ClipOfState();
    if (clip && clip->clip->motion)
        for (auto& track : clip->clip->motion->tracks)
            if (track.property == Motion::PositionX)
                return object->WorldPosition().x + track.curve.Evaluate(std::min(time / clip->Length(), 1.f));
    return object->WorldPosition().x;
}

void Train::PlayClipOfState() {
    auto clip = ClipOfState();
    if (!clip) return;
    trainAnim->Play(clip->name);
    clip->time = stateTimer;
    stateLength = clip->Length();
}

void Train::Update() {
    if (!GameManager->IsTownScene() || !DataManager::Instance().IsOutdoor()) return;
    stateTimer += Time::delta;
    SwitchSmokeAtTunnels();
    switch (trainState) {
    case E_TRAIN_STATE::ARRIVAL:
        if (HasArrived()) LetPassengerOff();
        break;
    case E_TRAIN_STATE::STOP:
        if (MayLeave()) ChangeState(E_TRAIN_STATE::DEPARTURE);
        break;
    case E_TRAIN_STATE::DEPARTURE:
        if (stateTimer > stateLength)
            FinishDeparture();
        else if (UIManager::Instance().GetCurrentState() == UIState::Transition)
            Vanish();
        break;
    case E_TRAIN_STATE::NONE: break;
    }
}

// Returns whether the arrival's clip has ended. Counts only part of a long frame, because the clip moves the train
// later in the frame. Otherwise the passenger would get off while the train is still drawn far from the station.
bool Train::HasArrived() const {
    constexpr float longFrame = 0.1f;
    return stateTimer - std::max(Time::delta - longFrame, 0.f) >= stateLength;
}

bool Train::IsPassengerRiding() const {
    return character && character->GetCurrentCharacterState() == E_CHARACTER_STATE::TRAIN_RUN;
}

void Train::LetPassengerOff() {
    ChangeState(E_TRAIN_STATE::STOP);
    inbound = true;
    if (character) character->Show(); // still hidden if the train hasn't passed a tunnel's mouth
    if (IsPassengerRiding()) character->ChangeState(New<CharacterStateTrainGetOff>(Ptr(this)));
}

bool Train::MayLeave() const {
    return bypassStation || !character || character->GetCurrentCharacterState() == E_CHARACTER_STATE::IDLE;
}

void Train::SetCharacter(Ptr<CharacterBase> passenger) {
    character = passenger;
    if (HasTunnels()) character->Hide();
}

void Train::VisitTown(Ref<AuthCtxVisitTown> context) {
    authCtx = context;
    inbound = false;
    character->ChangeState(New<CharacterStateTrainRun>(Ptr(this)));
    ChangeState(E_TRAIN_STATE::DEPARTURE);
}

void Train::FinishDeparture() {
    if (!inbound && authCtx) {
        NetworkManager::Instance().BeginTSAuthSession(authCtx->TownServerIp(), authCtx->TownServerPort(), authCtx);
        if (auto camera = GameManager->Scene->CameraController) camera->ReleaseLookAtTarget();
    }
    Vanish();
}

void Train::Vanish() {
    if (!inbound && IsPassengerRiding()) // otherwise the passenger, a child of the train, would be destroyed too
        character->ChangeState(New<CharacterStateTrainDestroyed>());
    Destroy(object);
}

// ---- smoke and lights

// Switches smoke and lights at the tunnels. Triggers at the tunnels' mouths do the same, but in a long frame the train
// may jump over them.
void Train::SwitchSmokeAtTunnels() {
    if (!HasTunnels()) return;
    const float place = XAt(stateTimer);
    if (trainState == E_TRAIN_STATE::ARRIVAL && !smokeEmitter->emits && place > clipX.x) {
        EnableSmoke(/*viaTunnel=*/true);
        if (character) character->Show();
    }
    if (trainState == E_TRAIN_STATE::DEPARTURE && smokeEmitter->emits && place > clipX.y)
        DisableSmoke(/*viaTunnel=*/true);
}

void Train::EnableSmoke(bool viaTunnel) {
    constexpr float untilPassengerIsOut = 0.4f;
    smokeEmitter->emits = true;
    if (!viaTunnel || !HasTunnels()) return;
    SwitchLights(true);
    After(untilPassengerIsOut, [passenger = character] {
        if (passenger) passenger->Show();
    });
}

void Train::DisableSmoke(bool viaTunnel) {
    smokeEmitter->emits = false;
    if (viaTunnel && HasTunnels()) SwitchLights(false);
}

void Train::SwitchLights(bool on) {
    for (auto& lights : object->GetAll<VFXLuminance>()) on ? lights->TurnOn() : lights->TurnOff();
}

void Train::ApplyLuminance(float pointLightValue, float glowValue) {
    if (auto light = Get<VFXLight>()) light->UpdateRatio(pointLightValue);
    if (auto glow = Get<VFXGlow>()) glow->UpdateRatio(glowValue);
}

// ---- positions of the passenger

Vec2 Train::GetPassengerLogicPos() const {
    if (!socketObject) return {};
    return MathFunctions::GetLogicPosByPhysicPos(/*isOutdoor=*/true, socketObject->WorldPosition());
}

float Train::GetPassengerHeight() const {
    using namespace MathFunctions;
    if (!socketObject) return 0;
    return GetCharacterHeightByPhysicPos(
        /*isOutdoor=*/true, socketObject->WorldPosition(), characterSize, LayerDef::maskForTouchMove);
}

Vec2 Train::GetBoardingLogicPos() const {
    return GetPassengerLogicPos() + Vec2{Random::Range(-1.1f, 1.1f), Random::Range(2.f, 5.f)};
}

Vec3 Train::GetBoardingPhysicPos() const {
    return MathFunctions::GetRayCastPhysicPosByLogicPos(
        /*isOutdoor=*/true, GetBoardingLogicPos(), LayerDef::maskForGround);
}
