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

// What the player has asked for may be refused yet, and a visitor hears of an end that he has not asked for.
void ConstructionController::MatchBuildStateToServer() {
    using enum BuildingBuildState;
    if (!Progress()) return;
    auto& state = BuildState();
    if (!IsFinished() && (state == COMPLETECLICKED || state == COMPLETENOW)) state = NONE;
    if (Progress()->IsWaitForBuild() && state == COMPLETEAUTO) state = NONE; // the wait of a facility
    if (IsFinished() && state == COMPLETEAUTO) state = COMPLETECLICKED;
}

void ConstructionController::OnLoad() { // instead of the base
    using enum BuildingBuildState;
    MatchBuildStateToServer();
    switch (BuildState()) {
    case CONSTRUCTSTART: return LoadRisingScaffold();
    case NONE:
    case FIRSTPLACE: return LoadAsItStands();
    case COMPLETEAUTO: return LoadOutOf(Style().working, Style().finished);
    case COMPLETECLICKED: return LoadOutOf(Style().finished, Model());
    case COMPLETENOW: return LoadOutOf(Style().working, Model());
    }
}

Ptr<ConstructedObject> ConstructionController::LoadSite(ModelRef shown) {
    LoadHolder(std::move(shown));
    auto site = As<ConstructedObject>(Holder());
    site->SetCtrlInfo(this);
    return site;
}

void ConstructionController::LoadRisingScaffold() {
    ModelRef unpooled = Style().working; // it gets a component that the waiting scaffold must not have
    unpooled.id = 0;
    Scaffold = unpooled.Create(Group())->Add<ConstructionScaffold>();
    Loaded = true;
    CreateCreatureCtrl(/*forceSpawn=*/false);
    Seat(*Scaffold, /*floatingInPlaceMode=*/false);
    Scaffold->SetCtrlInfo(this);
    Scaffold->StartDirecting();
}

void ConstructionController::LoadAsItStands() {
    if (Progress() && Progress()->IsWaitForBuild()) {
        CreateCreatureCtrl(/*forceSpawn=*/false);
        LoadSite(Style().working)->SetBuildingStatus(Progress()->BuildAt);
    } else {
        RemoveCreatureCtrl();
        LoadSite(IsFinished() ? Model() : Style().finished);
    }
}

void ConstructionController::LoadOutOf(ModelRef scaffold, ModelRef shown) {
    RemoveCreatureCtrl();
    auto site = LoadSite(std::move(shown));
    if (Style().sinkDepth > 0) site->AddConstruction(std::move(scaffold));
}

void ConstructionController::OnFree() {
    if (Scaffold) std::exchange(Scaffold, nullptr)->Free();
    ThingController::OnFree();
}

void ConstructionController::Retire() {
    ThingController::Retire();
    RemoveCreatureCtrl();
}

// Loaded in the background, it would leave its place empty for some frames.
static void ShowAtOnce(Ptr<ModelHolder> site) {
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
    ShowAtOnce(Holder());
    if (IsFinished()) PlayFanfare();
}

void ConstructionController::CompleteConstruction() {
    Despawn();
    Spawn();
    ShowAtOnce(Holder());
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

void ConstructionController::RecallWorkers() {
    if (!Loaded || !Progress() || !Progress()->IsWaitForBuild()) return;
    RemoveCreatureCtrl(); // in a town that another player moves about in, they still work where it stood
    CreateCreatureCtrl(/*forceSpawn=*/true);
}

void ConstructionController::RemoveCreatureCtrl() {
    for (auto& lemur : std::exchange(lemurs, {})) CreatureManager::Instance().Destroy(lemur->ID());
}
