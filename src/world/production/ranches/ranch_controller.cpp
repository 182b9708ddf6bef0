/*
 * Manages a ranch in the scene and finds positions for its animals. Placing the ranch places its
 * animals too, and each of them calls GetEmptyGridPos, as do wandering animals when they want a
 * new goal. That search tries random cells and judges them by the distance to the other animals
 * and, for a walk, by whether the way there is free. Positions and goals are read from the
 * animals' objects, so an animal without one takes up no room.
 */
#include "world/production/ranches/ranch_controller.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "protocol/ranch.h"
#include "state/data_manager.h"
#include "world/grid/grid_system.h"
#include "world/production/ranches/livestock_manager.h"
#include <limits>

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

void RanchController::OnPlace() {
    ConstructedKind::OnPlace();
    if (!IsHeld()) ShowLivestocks(); // a late response may arrive while the player is holding the ranch
}

// ---- the animals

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

float RanchController::DistanceToNearestOther(Vec2 place, InstanceID animal) const {
    // With no other animal around, this largest value is returned, so the first cell that can be
    // reached ends the search.
    float room = std::numeric_limits<float>::max();
    for (auto& other : Animals())
        if (other->ID() != animal && other->Object)
            for (Vec2 taken : {other->Object->currentPosition, other->Object->targetPosition})
                room = std::min(room, Length(taken - place));
    return room;
}

// Returns the distance from a place to the nearest point on the straight way between two
// positions.
static float DistanceToWay(Vec2 place, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    // For a way from (0, 0) to (4, 0) and the place (1, 2), the share is 4 / 16 = 0.25, the
    // nearest point is (1, 0) and the distance is 2. Clamping keeps the point between the two
    // ends, and an animal that stands still has no way, which would otherwise divide by zero.
    const float share = way == Vec2() ? 0 : std::clamp(Dot(place - from, way) / SqrLength(way), 0.f, 1.f);
    return Length(place - Lerp(from, to, share));
}

// Checks positions along the way against the whole remaining way of each other animal, regardless
// of when either gets there.
bool RanchController::IsWayFree(Vec2 from, Vec2 to, InstanceID animal) const {
    constexpr float width = 1, step = 0.5f; // width of an animal, and distance between the checked positions
    for (auto& other : Animals()) {
        if (other->ID() == animal || !other->Object) continue;
        const Vec2 otherFrom = other->Object->currentPosition, otherTo = other->Object->targetPosition;
        // Two animals that are already closer than `width` are still allowed to move apart.
        const float wanted = std::min(width, DistanceToWay(from, otherFrom, otherTo));
        // A way of length 1.2 is checked at 0.5, 1 and 1.2. The loop ends because the last step
        // lands on the goal itself, and if the goal is the start, nothing is checked.
        for (Vec2 place = from; place != to;) {
            place = MoveTowards(place, to, step);
            if (DistanceToWay(place, otherFrom, otherTo) < wanted) return false;
        }
    }
    return true;
}

// Returns the roomiest of some random positions in the pen. With `from`, the position must also be
// reachable from there on a free way.
Vec2 RanchController::GetEmptyGridPos(InstanceID animal, std::optional<Vec2> from) const {
    constexpr float Plenty = 3; // a position this far from the other animals is good enough
    auto canBeReached = [&](GridPos cell) {
        // Without a starting position the line consists of the cell alone, so only that cell is
        // tested.
        GridPos start = from ? GridPos(*from) : cell;
        return GridSystem::Instance().IsLineOfWalk(/*outdoor=*/true, start.gridX, start.gridY, cell.gridX, cell.gridY);
    };
    const GridRect pen = Placement.Cells();
    // As many tries as the pen has cells, 16 for 4 by 4, so that the search ends even in a crowded
    // pen. Cells may be drawn twice and others not at all.
    const int tries = (pen.xMax - pen.xMin) * (pen.yMax - pen.yMin);
    // This is the result if no try succeeds: the animal stays where it is, or a new one goes to
    // the ranch's own grid position.
    Vec2 roomiest = from.value_or(MathFunctions::GetLogicPosByGridPos(Placement.GridPos));
    // Starts below any distance, so that the first usable cell is accepted even if another animal
    // stands on it.
    float room = -1;
    for (int i = 0; i < tries && room < Plenty; ++i) {
        // The lower bounds leave out the first column and row of the pen.
        GridPos cell{Random::Range(pen.xMin + 1, pen.xMax), Random::Range(pen.yMin + 1, pen.yMax)};
        Vec2 place = MathFunctions::GetLogicPosByGridPos(cell);
        // Cells that aren't roomier than the best so far are dropped before the longer check of
        // the way.
        if (!canBeReached(cell) || DistanceToNearestOther(place, animal) <= room) continue;
        if (from && !IsWayFree(*from, place, animal)) continue;
        roomiest = place;
        room = DistanceToNearestOther(place, animal);
    }
    return roomiest;
}
