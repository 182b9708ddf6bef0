#pragma once
#include "engine/object/component.h"
#include <span>

// The graph that characters walk on. The game provides it. Its nodes are numbered from 0.
class PathGraph : public Obj {
public:
    struct Spot {
        int node = -1; // -1: not found
        Vec3 point;    // the point of the node that is nearest to the requested point
    };
    struct Step {
        int node, cost; // cost: 1000 per unit of distance, plus what the ground adds
    };
    virtual int NodeCount() const = 0;
    virtual Vec3 PositionOf(int node) const = 0;
    virtual Spot NearestWalkable(Vec3 point) const = 0;
    virtual size_t StepsFrom(int node, std::span<Step, 8> steps) const = 0; // fills in the steps; returns how many
    virtual bool Blocked(Vec3 from, Vec3 to) const = 0;                     // true: the direct path is blocked
    // Returns an estimate that is never higher than the real cost. The closer it is, the faster the search.
    virtual int EstimateCost(int from, int to) const;
};

// Finds paths for characters, a few per frame. `answer` is called after Request has returned: in the same frame, or in
// a later one.
//   PathFinder::Request(this, graph, object->WorldPosition(), goal, [SELF](auto& way) { Follow(way.corners); });
namespace PathFinder {
struct Way {
    std::vector<Vec3> corners; // from start to end; empty if no walkable node is near the start or the end
    // True if the path leads to the goal, or to the walkable point nearest to it. False if that point can't be reached:
    // the path then ends as close to it as possible.
    bool leadsToGoal = false;
};
using Answer = Action<const Way&>;
// Replaces the component's previous request. `answer` isn't called if the component has been destroyed.
void Request(Ptr<Component> who, Ref<PathGraph> graph, Vec3 from, Vec3 to, Answer answer);
void Cancel(Ptr<Component> who);

void QueueChange(Action<> change); // runs `change`, which changes a graph, before the next search
void ApplyChanges();               // runs all queued changes now
}
