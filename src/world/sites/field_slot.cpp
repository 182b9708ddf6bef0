#include "world/sites/field_slot.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"

COMPONENT(FieldSlot, Component, (slotIndex, levelLimit, direction))

GridPos FieldSlot::GetGridPos() const { return MathFunctions::GetGridPosByPhysicPos(true, object->WorldPosition()); }
