#pragma once
#include "state/town/construction.h"
#include "world/construction/construction_style.h"
#include "world/objects/thing_controller.h"

class ConstructedObject;
class ConstructionScaffold;
class CreatureController;

// A thing that the player sees being built. What it loads depends on the build state in its data:
//   CONSTRUCTSTART                 the scaffold rises, with workers; then NONE
//   NONE, FIRSTPLACE               the scaffold with workers, then the finished scaffold; once completed, the thing
//   COMPLETEAUTO                   the construction time has just run out: the finished scaffold
//   COMPLETECLICKED, COMPLETENOW   the thing grows out of its scaffold
// Call Rebuild after a change of that state. The kind's holder must be a ConstructedObject.
class ConstructionController : public ThingController {
public:
    ~ConstructionController() override;
    Ptr<ConstructionScaffold> Scaffold; // null unless it is rising; during that time, there is no ConstructedObject

    virtual ConstructionStyle Style() const = 0;
    virtual BuildingBuildState& BuildState() const = 0; // the build state in the thing's data
    virtual void SetEffectType(BuildingBuildState effectType) { BuildState() = effectType; }
    // Loads the thing again, with a fanfare if it is finished. If the player is holding it, it stays in their hand.
    void Rebuild();
    void CompleteConstruction(); // loads the thing again, always with the fanfare

    // Returns the workers. Rebuild keeps them for as long as they are needed.
    const std::vector<Ref<CreatureController>>& GetLemurs() const { return lemurs; }
    // Creates the workers, unless they already exist. They appear with the next model or, with forceSpawn, immediately.
    void CreateCreatureCtrl(bool forceSpawn);
    void RemoveCreatureCtrl();
    // During construction, sends new workers to the thing's current position, unless the player is holding the thing.
    void RespawnWorkers();

    Ptr<SceneObject> GetSceneObject() const override;
    void OnLoad() override;
    void OnFree() override;
    void DespawnPermanently() override;

protected:
    explicit ConstructionController(GridOccupants occupant);
    virtual const Construction* Progress() const = 0; // part of the thing's data; null: it takes no time to build

    Ptr<ConstructedObject> LoadSite(ModelRef shown); // creates the ConstructedObject, with `shown` as its model
    bool IsFinished() const;                         // whether the construction is finished, according to the server

private:
    void MatchBuildStateToServer();
    void LoadRisingScaffold();
    void LoadCurrentStage();
    void LoadGrowingModel(ModelRef scaffold, ModelRef shown);
    void PlayFanfare() const;

    std::vector<Ref<CreatureController>> lemurs;
};

// Base of the controllers whose data is a Construction with a BuildState: ranches, factories and facilities.
template<class DataType, class ObjectType>
class ConstructedKind : public ProductionController<DataType, ObjectType, ConstructionController> {
public:
    BuildingBuildState& BuildState() const final { return this->Data->BuildState; }

protected:
    using ProductionController<DataType, ObjectType, ConstructionController>::ProductionController;
    const Construction* Progress() const final { return this->Data.get(); }
};
