#pragma once
#include "state/town/construction.h"
#include "world/construction/construction_style.h"
#include "world/objects/thing_controller.h"

class ConstructedObject;
class ConstructionScaffold;
class CreatureController;

// A thing that is built before the player's eyes. What it loads, its model's build state says:
//   CONSTRUCTSTART                 the scaffold rises, with workers; then NONE
//   NONE, FIRSTPLACE               while the time runs the scaffold with workers, then the finished one; else the thing
//   COMPLETEAUTO                   the time has just run out: the finished scaffold
//   COMPLETECLICKED, COMPLETENOW   the thing grows out of its scaffold
// Whoever changes that state calls Rebuild. The kind's holder is a ConstructedObject.
class ConstructionController : public ThingController {
public:
    ~ConstructionController() override;
    Ptr<ConstructionScaffold> Scaffold; // while it rises; the thing has no holder then

    virtual ConstructionStyle Style() const = 0;
    virtual BuildingBuildState& BuildState() const = 0; // in its model
    virtual void SetEffectType(BuildingBuildState effectType) { BuildState() = effectType; }
    // Loads it anew, with a fanfare when it is finished. One that the player has picked up stays picked up.
    void Rebuild();
    void CompleteConstruction(); // loads it anew, always with the fanfare, and put down

    // The workers outlast a Rebuild.
    const std::vector<Ref<CreatureController>>& GetLemurs() const { return lemurs; }
    void CreateCreatureCtrl(bool forceSpawn); // unless it has some. They appear with the next model, or forced, now
    void RemoveCreatureCtrl();
    void RecallWorkers(); // to where it stands now, while its time runs

    Ptr<SceneObject> GetSceneObject() const override;
    void OnLoad() override;
    void OnFree() override;
    void Retire() override;

protected:
    explicit ConstructionController(GridOccupants occupant);
    virtual const Construction* Progress() const = 0; // of its model; null: the kind takes no time to build

    Ptr<ConstructedObject> LoadSite(ModelRef shown); // the holder, with this for its model
    bool IsFinished() const;                         // as the server knows it

private:
    void MatchBuildStateToServer();
    void LoadRisingScaffold();
    void LoadAsItStands();
    void LoadOutOf(ModelRef scaffold, ModelRef shown);
    void PlayFanfare() const;

    std::vector<Ref<CreatureController>> lemurs;
};

// One of a kind whose model has a BuildState and is a Construction: a ranch, a factory, a facility.
template<class DataType, class ObjectType>
class ConstructedKind : public ProductionController<DataType, ObjectType, ConstructionController> {
public:
    BuildingBuildState& BuildState() const final { return this->Data->BuildState; }

protected:
    using ProductionController<DataType, ObjectType, ConstructionController>::ProductionController;
    const Construction* Progress() const final { return this->Data.get(); }
};
