// Positions and directions in the town.
//   physic position: a point in the world, y is the height
//   logic position:  a point on the ground; its y is the world's z
//   grid position:   a cell, one world unit wide, around the logic position with the same coordinates
// Angles are degrees from +z towards +x. An object that faces South looks along +z.
#pragma once
#include "engine/math/vec3.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

namespace MathFunctions {
using Blueprint::Direction;

// ---- converting positions
// `isOutdoor` has no effect.
Vec3 GetWorldPhysicPosByLogicPos(bool isOutdoor, Vec2 pos, float logic_height);
Vec3 GetWorldPhysicPosByGridPos(bool isOutdoor, GridPos pos, float logic_height);
Vec2 GetLogicPosByPhysicPos(bool isOutdoor, Vec3 pos);
Vec2 GetLogicPosByGridPos(GridPos pos);
GridPos GetGridPosByLogicPos(Vec2 pos);
GridPos GetGridPosByPhysicPos(bool isOutdoor, Vec3 pos);
float GetWorldHeightByPhysicPos(bool isOutdoor, Vec3 pos);
int GetSectionNumByLogicPos(Vec2 pos); // the town's sections are squares of 64 x 64, four in a row
int GetSectionNumByPhysicPos(Vec3 pos);
// Returns the cell that contains `point`. While the point is only just outside `currentPos`, returns `currentPos`.
GridPos GetDragGridPos(bool isOutdoor, GridPos currentPos, Vec3 point);

// ---- directions of the data tables
float GetAngleFromDirection(Direction direction);
Direction GetDirectionFromAngle(float angle);
Vec2 GetGridOffsetFromDirection(Direction direction); // the offset to the next cell in this direction
Direction GetNextDirection(Direction direction);      // 90 degrees further; Undefined for diagonals
Vec2 RotateOffset(Direction direction, Vec2 offset);  // turns an offset for South into one for `direction`
Vec3 RotateOffset(Direction direction, Vec3 offset);
Vec2 GetPivotPos(float logicPosX, float logicPosY, Direction direction, Vec2 pivotOffset);
Vec2 CalcChildPosByDirection(int childX, int childY, Direction parentDir);
Vec2 ReverdeChildPosByDirection(int childX, int childY, Direction parentDir);
// The cells that an object covers. `size` is the object's size when it faces South.
GridRect GetGridRectBySize(int gridPosX, int gridPosY, Direction direction, Ref<Orvo::GrSize> size, Vec2 pivotOffset);
GridRect GetGridRectBySize(
    int gridPosX, int gridPosY, Direction direction, Ref<Orvo::GrSize> size, Ref<Orvo::Vector2f> pivotOffset);

// ---- angles of directions, 0 to 360
float GetAngle(Vec3 direction);
float GetTargetAngle(Vec2 currentLogicPos, Vec2 targetLogicPos);
float GetWorldAngleByLogicPos(Vec2 logic_pos, Vec2 logic_front);
float GetWorldAngleByPhysicPos(bool isOutdoor, Vec3 physic_pos, Vec3 physic_front);
float GetTargetAngle2D(Vec3 from, Vec3 to, Vec2 baseCoord); // on the screen, from baseCoord towards the right
Vec3 GetFrontDirByPhysicPos(bool isOutdoor, Vec3 current_pos, Vec3 target_pos);

// ---- the line through two points
// The factor says where the nearest point is: 0 at `start`, 1 at `end`. It can be outside this range.
Vec2 GetNearestPoint(Vec2 start, Vec2 end, Vec2 pos);
Vec3 GetNearestPoint(Vec3 start, Vec3 end, Vec3 pos);
float GetNearestPointFactor(Vec2 start, Vec2 end, Vec2 pos);
float GetNearestPointFactor(Vec3 start, Vec3 end, Vec3 pos);

int LogBase2(uint32_t v); // `v` has one bit set; returns its index
}
