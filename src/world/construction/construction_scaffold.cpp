/*
 * Plays the start of a construction: the scaffold rises while the workers walk to their posts. The
 * controller must be set before StartDirecting, which takes the grid cells and starts the rise. A
 * finished rise, a skipped one and an interrupted one all end in EndDirecting, which has the
 * controller load the next stage. Free gives the cells back.
 */
#include "world/construction/construction_scaffold.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/construction/construction_controller.h"
#include "world/construction/construction_workers.h"
#include "world/creatures/creature_controller.h"
#include "world/grid/grid_system.h"
#include "world/grid/prop_grids.h"

COMPONENT(ConstructionScaffold, FieldObject)

void ConstructionScaffold::StartDirecting() {
    SetCellsTaken(/*taken=*/true);
    if (!object->Active() || controller->Style().riseDepth == 0) return EndDirecting();
    isAnimating = true;
    StartRoutine(RiseFromUnderground());
}

Routine ConstructionScaffold::RiseFromUnderground() {
    constexpr float betweenWorkers = 0.1f, riseSpeed = 1;
    const auto style = controller->Style();
    ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, style.dustEffect, object);
    rising->position.y = -style.riseDepth;
    if (style.firstWorkerDelay > 0) YIELD(WaitForSeconds(style.firstWorkerDelay));

    const auto posts =
        ConstructionWorkers::PickPosts(style, object->WorldPosition(), style.rising, controller->GetLemurs().size());
    Ptr<CreatureObject> onRoof;
    // RemoveCreatureCtrl can empty the list during a wait, so its size is read again for each
    // post.
    for (size_t i = 0; i < posts.size() && i < controller->GetLemurs().size(); ++i) {
        auto worker = controller->GetLemurs()[i];
        ConstructionWorkers::SendToPost(*worker, object->WorldPosition(), style.rising, posts[i]);
        if (posts[i].IsOnRoof()) onRoof = worker->Object;
        YIELD(WaitForSeconds(betweenWorkers));
    }

    // At 1 unit per second, a riseDepth of 2.5 takes about 2.5 seconds. The worker on the roof is
    // lifted along in each frame.
    while (rising->position.y < 0) {
        rising->position.y = std::min(rising->position.y + riseSpeed * Time::delta, 0.f);
        if (onRoof) {
            onRoof->UpdateTargetHeight(rising->WorldPosition().y);
            onRoof->ForceUpdatePhysics();
        }
        YIELD();
    }
    EndDirecting();
}

void ConstructionScaffold::OnEnable() {
    FieldObject::OnEnable();
    if (isAnimating) EndDirecting();
}

void ConstructionScaffold::EndDirecting() {
    isAnimating = false;
    if (!controller) return Free();
    // The state must change before Rebuild. OnLoad would otherwise find CONSTRUCTSTART again and
    // create another rising scaffold; with a riseDepth of 0, that would repeat without end.
    controller->SetEffectType(BuildingBuildState::NONE);
    controller->Rebuild();
}

void ConstructionScaffold::Free() {
    isAnimating = false;
    SetCellsTaken(/*taken=*/false);
    object->SetActive(false);
    Destroy(object);
}

void ConstructionScaffold::SetCellsTaken(bool taken) {
    auto footprint = Get<PropGrids>();
    if (footprint && taken) GridSystem::Instance().SetOccupied(isOutdoor, footprint);
    if (footprint && !taken) GridSystem::Instance().UnsetOccupied(isOutdoor, footprint);
}
