/*
 * Works out a marker's cell on the outdoor grid from its current world position at each call, so
 * nothing has to be updated when a marker is moved.
 */
#include "world/sites/field_slot.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"

COMPONENT(
    FieldSlot, Component, (slotIndex, levelLimit, grade, dimension, direction, customPivot, pivotOffset, isOutdoor))
COMPONENT(AnimalSlot, Component, (slotIndex, levelLimit, isOutdoor))

static GridPos CellUnder(const SceneObject& marker) {
    return MathFunctions::GetGridPosByPhysicPos(/*isOutdoor=*/true, marker.WorldPosition());
}

GridPos FieldSlot::GetGridPos() const { return CellUnder(*object); }

GridPos AnimalSlot::GetGridPos() const { return CellUnder(*object); }
