#pragma once
#include "engine/object/component.h"
#include <span>

// What characters walk on. The game supplies it; its nodes are numbers from 0.
class PathGraph : public Obj {
public:
    struct Spot {
        int node = -1; // none
        Vec3 point;    // of the node, the nearest to the one that was asked for
    };
    struct Step {
        int node, cost; // 1000 for each unit of the way, and what the ground adds
    };
    virtual int NodeCount() const = 0;
    virtual Vec3 PositionOf(int node) const = 0;
    virtual Spot NearestWalkable(Vec3 point) const = 0;
    virtual size_t StepsFrom(int node, std::span<Step, 8> steps) const = 0; // fills in where one can go; how many
    virtual bool Blocked(Vec3 from, Vec3 to) const = 0;                     // the straight way
    // Never more than the way costs; the nearer to it, the faster the search.
    virtual int LeastCost(int from, int to) const;
};

// Finds ways, a few in each frame. The answer comes in a later frame.
//   PathFinder::Request(this, graph, object->WorldPosition(), goal, [SELF](auto& way) { Follow(way.corners); });
namespace PathFinder {
struct Way {
    std::vector<Vec3> corners; // from start to end; none when there is no ground at one of the two
    // It ends at the goal, or at the walkable point nearest to it. False: that is cut off, and the way leads only as near
    // as one can get.
    bool reached = false;
};
using Answer = Action<const Way&>;
// Replaces what the same component has asked for before. One that is destroyed gets no answer.
void Request(Ptr<Component> who, Ref<PathGraph> graph, Vec3 from, Vec3 to, Answer answer);
void Cancel(Ptr<Component> who);

void Change(Action<> change); // of a graph, before the next search
void ApplyChanges();          // now
}
