#include "world/construction/construction_controller.h"
#include "foundation/math/random.h"
#include "world/construction/constructed_object.h"
#include "world/construction/construction_scaffold.h"
#include "world/construction/construction_sounds.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"

ConstructionController::ConstructionController(GridOccupants occupant) : ThingController(occupant) {}
ConstructionController::~ConstructionController() = default;

Ptr<SceneObject> ConstructionController::GetSceneObject() const {
    return Scaffold ? Scaffold->object : ThingController::GetSceneObject();
}

bool ConstructionController::IsFinished() const { return !Progress() || !Progress()->IsUnfinished(); }

// ---- loading

// Corrects the build state. It can be ahead of the server until a request is confirmed. For visitors, it can be behind.
void ConstructionController::MatchBuildStateToServer() {
    using enum BuildingBuildState;
    if (!Progress()) return;
    auto& state = BuildState();
    if (!IsFinished() && (state == COMPLETECLICKED || state == COMPLETENOW)) state = NONE;
    // The player wants to skip the wait for a facility, but the server hasn't confirmed that yet.
    if (Progress()->IsWaitForBuild() && state == COMPLETEAUTO) state = NONE;
    if (IsFinished() && state == COMPLETEAUTO) state = COMPLETECLICKED;
}

void ConstructionController::OnLoad() { // doesn't call the base function, which always loads the finished thing
    using enum BuildingBuildState;
    MatchBuildStateToServer();
    switch (BuildState()) {
    case CONSTRUCTSTART: return LoadRisingScaffold();
    case NONE:
    case FIRSTPLACE: return LoadCurrentStage();
    case COMPLETEAUTO: return LoadGrowingModel(Style().working, Style().finished);
    case COMPLETECLICKED: return LoadGrowingModel(Style().finished, Model());
    case COMPLETENOW: return LoadGrowingModel(Style().working, Model());
    }
}

Ptr<ConstructedObject> ConstructionController::LoadSite(ModelRef shown) {
    LoadHolder(std::move(shown));
    auto site = As<ConstructedObject>(Holder());
    site->SetCtrlInfo(this);
    return site;
}

void ConstructionController::LoadRisingScaffold() {
    // This scaffold isn't pooled, as it gets a component that the scaffold of a running construction must not have.
    ModelRef unpooled = Style().working;
    unpooled.id = 0;
    Scaffold = unpooled.Create(Group())->Add<ConstructionScaffold>();
    Loaded = true;
    CreateCreatureCtrl(/*forceSpawn=*/false);
    MoveToPlacement(*Scaffold, /*floatingInPlaceMode=*/false);
    Scaffold->SetCtrlInfo(this);
    Scaffold->StartDirecting();
}

void ConstructionController::LoadCurrentStage() {
    if (Progress() && Progress()->IsWaitForBuild()) {
        CreateCreatureCtrl(/*forceSpawn=*/false);
        LoadSite(Style().working)->SetBuildingStatus(Progress()->BuildAt);
    } else {
        RemoveCreatureCtrl();
        LoadSite(IsFinished() ? Model() : Style().finished);
    }
}

void ConstructionController::LoadGrowingModel(ModelRef scaffold, ModelRef shown) {
    RemoveCreatureCtrl();
    auto site = LoadSite(std::move(shown));
    if (Style().sinkDepth > 0) site->AddConstruction(std::move(scaffold));
}

void ConstructionController::OnFree() {
    if (Scaffold) std::exchange(Scaffold, nullptr)->Free();
    ThingController::OnFree();
}

void ConstructionController::DespawnPermanently() {
    ThingController::DespawnPermanently();
    RemoveCreatureCtrl();
}

// Loads the model immediately. If it were loaded in the background, its position would be empty for a few frames.
static void LoadModelImmediately(Ptr<ModelHolder> site) {
    if (!site) return;
    auto shown = site->ResourceInfo();
    shown.asyncLoad = false;
    site->SetResourceInfo(std::move(shown));
    site->EnsureModelLoaded();
}

void ConstructionController::Rebuild() {
    if (IsHeld()) {
        OnFree();
        OnLoad();
        UpdatePhysics(/*floatingInPlaceMode=*/true);
    } else {
        Despawn();
        Spawn();
    }
    LoadModelImmediately(Holder());
    if (IsFinished()) PlayFanfare();
}

void ConstructionController::CompleteConstruction() {
    Despawn();
    Spawn();
    LoadModelImmediately(Holder());
    PlayFanfare();
}

void ConstructionController::PlayFanfare() const {
    if (Holder()) ConstructionSounds::PlayFanfare(Holder()->object);
}

// ---- workers

void ConstructionController::CreateCreatureCtrl(bool forceSpawn) {
    if (!lemurs.empty()) return;
    const auto style = Style();
    lemurs.resize(size_t(Random::Range(style.fewestWorkers, style.mostWorkers + 1)));
    for (auto& lemur : lemurs) lemur = CreatureManager::Instance().New();
    if (forceSpawn && Holder()) As<ConstructedObject>(Holder())->SpawnLemurs();
}

void ConstructionController::RespawnWorkers() {
    if (!Loaded || IsHeld() || !Progress() || !Progress()->IsWaitForBuild()) return;
    // When another player has moved the thing, its workers are still at the old position.
    RemoveCreatureCtrl();
    CreateCreatureCtrl(/*forceSpawn=*/true);
}

void ConstructionController::RemoveCreatureCtrl() {
    for (auto& lemur : std::exchange(lemurs, {})) CreatureManager::Instance().Destroy(lemur->ID());
}
