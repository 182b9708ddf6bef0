/*
 * Converts between physical positions, logic positions and grid cells, and computes directions,
 * angles and footprints on them. Logic x and y are physical x and z, while physical y is the
 * height. Values of a direction come from one table, read through Of. Angles are in degrees and
 * grow clockwise from the positive y axis, seen with x to the right and y up. The isOutdoor
 * argument is only passed along and changes no result.
 */
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

namespace MathFunctions {
using enum Direction;

namespace {
constexpr float degree = std::numbers::pi_v<float> / 180;

// The values of one direction. The number of a diagonal is the sum of the numbers of the two directions beside it.
struct Compass {
    int direction;
    float angle;
    Vec2 ahead;
    Direction next;
};
constexpr Compass compass[] = {{1, 0, {0, 1}, West}, {2, 270, {-1, 0}, South}, {4, 180, {0, -1}, East},
    {8, 90, {1, 0}, North}, {3, 315, {-1, 1}, Undefined}, {6, 225, {-1, -1}, Undefined}, {9, 45, {1, 1}, Undefined},
    {12, 135, {1, -1}, Undefined}};

// A direction that is not in the table gets angle 0, a zero offset and Undefined as the next one,
// so callers need no check of their own.
Compass Of(Direction direction) {
    auto it = std::ranges::find(compass, int(direction), &Compass::direction);
    return it == std::end(compass) ? Compass{0, 0, {}, Undefined} : *it;
}

template<class V> float AngleBetween(V a, V b) { // 0 to 180
    float lengths = Length(a) * Length(b);
    // Rounding can push the quotient slightly past 1, where acos would return NaN. A vector
    // without length has no angle and gives 0.
    return lengths > 0 ? std::acos(std::clamp(Dot(a, b) / lengths, -1.f, 1.f)) / degree : 0;
}

// Returns the angle between the vectors if `v` points right, 360 minus this angle if it points left, and `straight` if
// it does neither.
template<class V> float Clockwise(V base, V v, float straight) {
    // For the base {0, 1}, the vector {-1, 0} is 90 degrees away but points left, so the result is
    // 270.
    return v.x > 0 ? AngleBetween(base, v) : v.x < 0 ? 360 - AngleBetween(base, v) : straight;
}

// Projects `pos` onto the line: 0 is the start and 1 the end. The factor isn't limited, so on a
// line from 0 to 10 the position 15 gives 1.5, and GetNearestPoint can return a point beyond the
// ends.
template<class V> float Factor(V start, V end, V pos) {
    V line = end - start;
    float square = Dot(line, line);
    return square > 0 ? Dot(pos - start, line) / square : 1; // 1 if start == end
}
}

Vec3 GetWorldPhysicPosByLogicPos(bool, Vec2 pos, float logic_height) { return {pos.x, logic_height, pos.y}; }

Vec3 GetWorldPhysicPosByGridPos(bool isOutdoor, GridPos pos, float logic_height) {
    return GetWorldPhysicPosByLogicPos(isOutdoor, GetLogicPosByGridPos(pos), logic_height);
}

Vec2 GetLogicPosByPhysicPos(bool, Vec3 pos) { return {pos.x, pos.z}; }

Vec2 GetLogicPosByGridPos(GridPos pos) { return {float(pos.gridX), float(pos.gridY)}; }

GridPos GetGridPosByLogicPos(Vec2 pos) { return GridPos(pos); }

GridPos GetGridPosByPhysicPos(bool isOutdoor, Vec3 pos) { return GridPos(GetLogicPosByPhysicPos(isOutdoor, pos)); }

float GetWorldHeightByPhysicPos(bool, Vec3 pos) { return pos.y; }

// Sections are 64 wide, in rows of four, and the division must come before the multiplication. {0,
// 0} gives 2 * 4 + 2 = 10. Coordinates from -128 to just below 128 give 0 to 15; the function
// doesn't check this range.
int GetSectionNumByLogicPos(Vec2 pos) { return (int(pos.y) + 128) / 64 * 4 + (int(pos.x) + 128) / 64; }

int GetSectionNumByPhysicPos(Vec3 pos) { return GetSectionNumByLogicPos({pos.x, pos.z}); }

GridPos GetDragGridPos(bool isOutdoor, GridPos currentPos, Vec3 point) {
    // A little more than half a cell, otherwise the position would flicker when a finger rests on the border.
    constexpr float reach = 0.52f;
    Vec2 from = GetLogicPosByGridPos(currentPos);
    // The point's z is compared with the cell's y. From cell 5, an x of 5.51 stays, although
    // rounding alone would give 6.
    bool stays = std::abs(point.x - from.x) <= reach && std::abs(point.z - from.y) <= reach;
    return stays ? currentPos : GetGridPosByPhysicPos(isOutdoor, point);
}

float GetAngleFromDirection(Direction direction) { return Of(direction).angle; }

Direction GetDirectionFromAngle(float angle) {
    // NaN fails both comparisons below and would reach the conversion to an index.
    if (std::isnan(angle)) return Undefined;
    // This eighth lies on both sides of 0. Values below 0 or above 360 end here too, which keeps
    // the index below within the array.
    if (angle > 337.5f || angle <= 22.5f) return South;
    constexpr int byEighth[] = {9, 8, 12, 4, 6, 2, 3};
    // 90 gives 67.5 / 45 = 1.5, rounded up to 2, so index 1 and number 8. The upper border, 337.5,
    // gives the last index, 6.
    return Direction(byEighth[int(std::ceil((angle - 22.5f) / 45)) - 1]);
}

Vec2 GetGridOffsetFromDirection(Direction direction) { return Of(direction).ahead; }

Direction GetNextDirection(Direction direction) { return Of(direction).next; }

Vec2 RotateOffset(Direction direction, Vec2 offset) {
    // Quarter turns are written out, so they are exact. {0, 1} becomes {-1, 0} for East, {0, -1}
    // for North and {1, 0} for West; other directions, diagonals included, leave the offset as it
    // is.
    switch (direction) {
    case East: return {-offset.y, offset.x};
    case North: return {-offset.x, -offset.y};
    case West: return {offset.y, -offset.x};
    default: return offset;
    }
}

Vec3 RotateOffset(Direction direction, Vec3 offset) {
    Vec2 turned = RotateOffset(direction, Vec2{offset.x, offset.z});
    return {turned.x, offset.y, turned.y};
}

Vec2 GetPivotPos(float logicPosX, float logicPosY, Direction direction, Vec2 pivotOffset) {
    return Vec2{logicPosX, logicPosY} - RotateOffset(direction, pivotOffset);
}

Vec2 CalcChildPosByDirection(int childX, int childY, Direction parentDir) {
    // Swapping East and West turns the other way, so this undoes RotateOffset for the same
    // direction. A half turn undoes itself and needs no swap.
    Direction back = parentDir == East ? West : parentDir == West ? East : parentDir;
    return RotateOffset(back, Vec2{float(childX), float(childY)});
}

Vec2 ReverdeChildPosByDirection(int childX, int childY, Direction parentDir) {
    Vec2 pos = CalcChildPosByDirection(childX, childY, parentDir);
    // The result is always RotateOffset for parentDir with its sign reversed. For East and West
    // the opposite turn already is that: {1, 2} with East gives {2, -1}.
    return parentDir == East || parentDir == West ? pos : pos * -1;
}

GridRect GetGridRectBySize(int gridPosX, int gridPosY, Direction direction, Ref<Orvo::GrSize> size, Vec2 pivotOffset) {
    // Finds the lowest cell before turning, relative to the grid position. Without a pivot offset,
    // a width of 3 gives -1, so cells -1 to 1; a width of 2 gives -0.5, which rounds to 0, so
    // cells 0 and 1.
    GridPos first(Vec2{0.5f - size->Width * 0.5f - pivotOffset.x, 0.5f - size->Height * 0.5f - pivotOffset.y});
    GridPos last(first.gridX + size->Width - 1, first.gridY + size->Height - 1);
    // Negative because Rotate turns counterclockwise, while the angles of directions grow
    // clockwise.
    float turn = -GetAngleFromDirection(direction) * degree;
    GridPos corners[] = {first, {first.gridX, last.gridY}, {last.gridX, first.gridY}, last};
    // Turning changes which corner is lowest, so the edges are searched for afterwards. A row from
    // -1 to 1 turned by 90 degrees becomes a column from -1 to 1.
    for (auto& corner : corners) corner.Rotate(turn);
    auto [left, right] = std::ranges::minmax(corners, {}, &GridPos::gridX);
    auto [bottom, top] = std::ranges::minmax(corners, {}, &GridPos::gridY);
    return {gridPosX + left.gridX, gridPosX + right.gridX, gridPosY + bottom.gridY, gridPosY + top.gridY};
}

GridRect GetGridRectBySize(
    int gridPosX, int gridPosY, Direction direction, Ref<Orvo::GrSize> size, Ref<Orvo::Vector2f> pivotOffset) {
    return GetGridRectBySize(gridPosX, gridPosY, direction, size, Vec2{pivotOffset->X, pivotOffset->Y});
}

float GetAngle(Vec3 direction) { return Clockwise(Vec3{0, 0, 1}, direction, direction.z > 0 ? 0 : 180); }

float GetTargetAngle(Vec2 currentLogicPos, Vec2 targetLogicPos) {
    Vec2 d = targetLogicPos - currentLogicPos;
    // Equal positions give 0 here, whereas GetAngle and GetWorldAngleByLogicPos return 180 for a
    // zero vector.
    return Clockwise(Vec2{0, 1}, d, d.y < 0 ? 180 : 0);
}

float GetWorldAngleByLogicPos(Vec2, Vec2 logic_front) {
    return Clockwise(Vec2{0, 1}, logic_front, logic_front.y > 0 ? 0 : 180);
}

float GetWorldAngleByPhysicPos(bool isOutdoor, Vec3 physic_pos, Vec3 physic_front) {
    return GetWorldAngleByLogicPos(
        GetLogicPosByPhysicPos(isOutdoor, physic_pos), GetLogicPosByPhysicPos(isOutdoor, physic_front));
}

float GetTargetAngle2D(Vec3 from, Vec3 to, Vec2 baseCoord) {
    // Works in the x and y of the positions, not in x and z.
    Vec2 d{to.x - from.x, to.y - from.y};
    return Clockwise(baseCoord, d, d.y == 0 || (d.y > 0) == (baseCoord.y >= 0) ? 0 : 180);
}

Vec3 GetFrontDirByPhysicPos(bool, Vec3 current_pos, Vec3 target_pos) {
    Vec3 d = target_pos - current_pos;
    float length = std::hypot(d.x, d.z);
    // Without horizontal distance the result points straight up. Other results have a y of 0, so a
    // caller can tell this case apart.
    return length > 0 ? Vec3{d.x / length, 0, d.z / length} : Vec3{0, 1, 0};
}

Vec2 GetNearestPoint(Vec2 start, Vec2 end, Vec2 pos) {
    return start + (end - start) * GetNearestPointFactor(start, end, pos);
}

Vec3 GetNearestPoint(Vec3 start, Vec3 end, Vec3 pos) {
    return start + (end - start) * GetNearestPointFactor(start, end, pos);
}

float GetNearestPointFactor(Vec2 start, Vec2 end, Vec2 pos) { return Factor(start, end, pos); }

float GetNearestPointFactor(Vec3 start, Vec3 end, Vec3 pos) { return Factor(start, end, pos); }

int LogBase2(uint32_t v) {
    int index = 0;
    // Each round takes the lowest set bit and clears it. A power of two has one bit, so 8 gives 3;
    // with several bits their positions are merged, so 6 gives 1 | 2 = 3. Zero gives 0.
    for (; v; v &= v - 1) index |= std::countr_zero(v);
    return index;
}
}
