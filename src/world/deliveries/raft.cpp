#include "world/deliveries/raft.h"
#include "characters/npcs/npc_manager.h"
#include "characters/states/character_state_travel.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "net/net_message_context.h"
#include "protocol/boat.h"
#include "requests/orders/raft_requests.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "ui/framework/splines/spline_components.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground.h"

COMPONENT(Raft, Component, (enterPath, leavePath, fullBoxes, emptyBoxes, bodyAnim, oarAnim, sailorPos))
COMPONENT(RaftFleet, Component, (rafts))

static constexpr Vec3 WaterOffset{0, -0.9f, 0}; // the paths are at ground level, which is above the water

// ---- one raft

Raft::Raft() = default;
Raft::~Raft() = default;

bool Raft::IsMoving() const { return state == ::RaftState::Arriving || state == ::RaftState::Departing; }

void Raft::SetState(::RaftState newState) {
    using enum ::RaftState;
    state = newState;
    paused = false;
    if (state == None)
        object->SetActive(false);
    else if (state == Anchored)
        Moor();
    else if (IsMoving())
        StartOnPath(state == Arriving ? enterPath : leavePath);
}

void Raft::Moor() {
    iterator = std::make_unique<SplineIterator>(enterPath->Spline->GetIterator());
    iterator->m_transform = enterPath->object;
    iterator->SetToEnd();
    object->SetWorldPosition(iterator->GetPosition() + WaterOffset);
    SetRaftActive();
    SeatSailor(/*isRowing=*/false);
}

void Raft::StartOnPath(Ptr<BezierSplineComponent> path) {
    iterator = std::make_unique<SplineIterator>(path->Spline->GetIterator());
    iterator->m_transform = path->object;
    object->SetWorldPosition(iterator->GetPosition() + WaterOffset);
    SetRaftActive();
    SeatSailor(/*isRowing=*/true);
    if (sailorPos && state == ::RaftState::Departing)
        SoundManager::Instance().PlayOnTarget(0, "3D-Ship-Depart", 0.7f, /*loop=*/false, object);
}

void Raft::SetRaftActive() {
    object->SetActive(true);
    object->SetAngles({0, -90, 0});
    bodyAnim->Play("Ani_raft");
    bodyAnim->State("Ani_raft")->SetNormalizedTime(Random::Range(0.f, 0.8f)); // keeps the rafts from swaying in sync
}

void Raft::SeatSailor(bool isRowing) {
    if (!sailorPos) return;
    auto pose = isRowing ? Ref<CharacterState>(New<SailorStateRowing>()) : Ref<CharacterState>(New<SailorStateIdle>());
    NPCManager::Instance().SpawnSailor(sailorPos, pose);
    if (!oarAnim) return;
    isRowing ? void(oarAnim->Play("Ani_raft_oar")) : oarAnim->ReturnToRestPose();
}

void Raft::SetBoxState(int line, bool full) {
    fullBoxes.at(size_t(line))->SetActive(full);
    emptyBoxes.at(size_t(line))->SetActive(!full);
}

// Turns slowly, because a moored raft lies across the path that it leaves on.
void Raft::TurnTo(Vec3 course) {
    constexpr float degreesPerSecond = 45;
    const float most = degreesPerSecond * Time::delta, heading = object->WorldAngles().y;
    const float wanted = MathFunctions::GetAngle(-course); // the bow is at -z
    object->SetWorldAngles({0, heading + std::clamp(WrapAngle(wanted - heading), -most, most), 0});
}

void Raft::Update() {
    if (paused || !IsMoving() || !GameManager->IsTownActive() || !DataManager::Instance().IsOutdoor()) return;
    iterator->Iterate(Time::delta);
    object->SetWorldPosition(iterator->GetPosition() + WaterOffset);
    if (iterator->IsOnceOut())
        AdvanceRaftState();
    else
        TurnTo(iterator->GetTangent());
}

// Sets the next state in the raft's data. Called every frame while the raft is at the end of its path, but only the
// first call has an effect: the data is then ahead of this raft until the fleet updates it.
void Raft::AdvanceRaftState() const {
    auto raft = DataManager::Instance().Raft.Get();
    if (sailorPos && raft && raft->RaftState == state) raft->SetNextRaftState(state);
}

// ---- the fleet

Ptr<RaftFleet> RaftFleet::OfTown() {
    auto ground = GameManager->Scene ? GameManager->Scene->GetGround() : nullptr;
    return ground && ground->raftFleet ? ground->raftFleet->Get<RaftFleet>() : nullptr;
}

bool RaftFleet::IsPartOfHead(const SceneObject& part) const { return Head() && part.Parent() == Head()->object; }

void RaftFleet::Pause() {
    for (auto& raft : rafts) raft->Pause();
}

void RaftFleet::Resume() {
    for (auto& raft : rafts) raft->Resume();
}

void RaftFleet::OnEnable() {
    if (GameManager->IsMapToolMode()) return;
    GameManager->TownScenePhase.Subscribe(WhileOn(), [this](TownScenePhase phase) {
        if (phase == TownScenePhase::Loaded) StartUnlessRunning(watching, CheckShipping());
    });
}

// An error must not end this loop, otherwise no raft would arrive until the player enters the town again.
Routine RaftFleet::CheckShipping() {
    Guard("raft", [&] {
        RunRaftState(DataManager::Instance().Raft);
        ApplyBoxState(DataManager::Instance().Raft);
    });
    while (true) {
        YIELD(WaitForSeconds(1));
        Guard("raft", [&] { UpdateFromRaftData(); });
    }
}

void RaftFleet::UpdateFromRaftData() {
    auto raft = DataManager::Instance().Raft.Get();
    if (!raft || raft->IsLocked()) return;
    if (DataManager::Instance().IsInMyTown()) RequestDueChange(raft);
    if (shown != raft->RaftState) RunRaftState(raft);
    if (lastBoxUpdatedAt != raft->ChangedAt.Get()) ApplyBoxState(raft);
}

void RaftFleet::RunRaftState(Ref<RaftData> raft) {
    shown = raft ? raft->RaftState : ::RaftState::None;
    bool isUnseen = Head() && !Head()->object->ActiveSelf();
    if (shown == ::RaftState::Departing && isUnseen) raft->SetNextRaftState(shown); // skips a departure nobody can see
    for (auto& each : rafts)
        if (shown != ::RaftState::Departing || each->object->ActiveSelf()) each->SetState(shown);
}

// A departing raft keeps its boxes until it is out of sight, because the data already describes the next raft.
void RaftFleet::ApplyBoxState(Ref<RaftData> raft) {
    if (!raft || raft->RaftState == ::RaftState::Departing) return;
    for (int line = 0; line < RaftData::Lines && Head(); ++line) Head()->SetBoxState(line, raft->IsLineFull(line + 1));
    lastBoxUpdatedAt = raft->ChangedAt.Get();
}

void RaftFleet::RequestDueChange(Ref<RaftData> raft) {
    const DateTime now = ServerClock->Now();
    const bool closes = raft->State == Orvo::RaftState::Playing && raft->WillCloseAt < now;
    const bool opens = raft->State == Orvo::RaftState::Waiting && raft->WillOpenAt + Seconds(1) < now;
    if ((!closes && !opens) || now < retryAt || !raft->TryLock()) return;
    retryAt = now + Minutes(1);
    raft->RaftState = closes ? ::RaftState::AnchoredTimeOut : ::RaftState::NoneTimeOut;
    auto request = closes ? NetworkHelper::SendRaftClose(0, 0, /*autoClose=*/true) : NetworkHelper::SendRaftOpen();
    request->NoAutoWarning()->Unlock(raft);                       // no warning, because the player didn't request this
    request->OnSuccess(object, [SELF] { retryAt = DateTime(); }); // the next raft may already be due
}
