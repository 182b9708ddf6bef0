#include "world/production/ranches/ranch_controller.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "state/town/prop_manage_data.h"
#include "world/grid/grid_system.h"
#include "world/production/ranches/livestock_manager.h"

COMPONENT(RanchObject, ConstructedObject)

InstanceID IdOf(const RanchData& data) { return {IdentifierType::Ranch, data.RanchID}; }

RanchController::RanchController(Ref<RanchData> data) : ConstructedKind(data, data->RanchRef, GridOccupants::Ranch) {}

int32_t RanchController::RefId() const { return Data->RanchRef->ID; }

ConstructionStyle RanchController::Style() const { return ConstructionStyle::OfRanch(*Data->RanchRef->Area); }

Ptr<ModelHolder> RanchController::CreateHolder() { return NewObject(ModelKinds::ranch, "+Ranch"); }

ModelRef RanchController::Model() const {
    auto& row = *Data->RanchRef;
    return {.kind = ModelKinds::ranch, .name = row.Exterior, .id = row.ID, .bundleNumber = row.BundleNumber};
}

void RanchController::OnLoad() {
    if (Data->RanchID != 0) {
        DataManager::Instance().PropInfo->AddRanch(Data->RanchRef);
        DataManager::Instance().PropInfo->RefreshLivestockData();
    }
    ConstructedKind::OnLoad();
}

void RanchController::OnPlace() {
    ConstructedKind::OnPlace();
    ShowLivestocks();
}

// ---- its animals

std::vector<Ref<LivestockController>> RanchController::Animals() const {
    std::vector<Ref<LivestockController>> animals;
    for (int16_t animalNo : Data->Livestocks)
        if (auto animal = LivestockManager::Instance().Find(Data->RanchID, animalNo)) animals.push_back(animal);
    return animals;
}

void RanchController::ShowLivestocks() {
    for (auto& animal : Animals()) animal->SetPlace();
}

void RanchController::HideLivestocks() {
    for (auto& animal : Animals()) animal->SetUnPlace();
}

bool RanchController::IsOtherNear(GridPos cell, InstanceID animal, int reach) const {
    auto isNear = [&](GridPos place) {
        return std::abs(place.gridX - cell.gridX) <= reach && std::abs(place.gridY - cell.gridY) <= reach;
    };
    return std::ranges::any_of(Animals(), [&](auto& other) {
        if (other->ID() == animal || !other->Object) return false;
        return isNear(other->Object->CurrentGridPos()) || isNear(GridPos(other->Object->targetPosition));
    });
}

Vec2 RanchController::GetEmptyGridPos(InstanceID animal, std::optional<Vec2> from) const {
    auto canBeReached = [&](GridPos cell) {
        GridPos start = from ? GridPos(*from) : cell;
        return GridSystem::Instance().IsLineOfWalk(/*outdoor=*/true, start.gridX, start.gridY, cell.gridX, cell.gridY);
    };
    const GridRect pen = Placement.Cells();
    const int tries = (pen.xMax - pen.xMin) * (pen.yMax - pen.yMin);
    GridPos cell = Placement.GridPos;
    for (int elbowRoom : {1, 0})
        for (int i = 0; i < tries; ++i) {
            cell = {Random::Range(pen.xMin + 1, pen.xMax), Random::Range(pen.yMin + 1, pen.yMax)};
            if (canBeReached(cell) && !IsOtherNear(cell, animal, elbowRoom))
                return MathFunctions::GetLogicPosByGridPos(cell);
        }
    return MathFunctions::GetLogicPosByGridPos(cell);
}
