#include "engine/path/path_finder.h"
#include "engine/object/per_game.h"
#include "engine/rx/stream.h"
#include <algorithm>
#include <array>
#include <deque>

int PathGraph::EstimateCost(int from, int to) const { return int(1000 * Length(PositionOf(to) - PositionOf(from))); }

namespace {
constexpr int NodesInOneFrame = 20'000; // one or two milliseconds' work

// An A* search. Its memory is reused for all searches.
class Search {
public:
    PathFinder::Way Run(const PathGraph& graph, Vec3 from, Vec3 to);
    int visited = 0; // nodes in this frame

private:
    struct Node {
        uint32_t search = 0; // the search that set the other fields
        int cost, left, parent;
    };
    struct Open {
        uint64_t rank; // lowest total cost first, then the nearest to the goal
        int cost, node;

        bool operator<(const Open& o) const { return rank > o.rank; }
    };
    void Reach(const PathGraph& graph, int node, int cost, int parent, int goal);
    int FindEnd(const PathGraph& graph, int start, int goal);
    std::vector<Node> nodes_;
    std::vector<Open> open_; // a heap
    uint32_t search_ = 0;
};

void Search::Reach(const PathGraph& graph, int node, int cost, int parent, int goal) {
    Node& n = nodes_[size_t(node)];
    if (n.search != search_)
        n.left = graph.EstimateCost(node, goal);
    else if (n.cost <= cost)
        return;
    n = {search_, cost, n.left, parent};
    open_.push_back({uint64_t(cost + n.left) << 32 | uint32_t(n.left), cost, node});
    std::push_heap(open_.begin(), open_.end());
}

// Returns the goal, or the reachable node nearest to it.
int Search::FindEnd(const PathGraph& graph, int start, int goal) {
    nodes_.resize(std::max(nodes_.size(), size_t(graph.NodeCount())));
    ++search_;
    open_.clear();
    Reach(graph, start, 0, -1, goal);
    int nearest = start;
    std::array<PathGraph::Step, 8> steps;
    while (!open_.empty()) {
        std::pop_heap(open_.begin(), open_.end());
        auto [rank, cost, node] = open_.back();
        open_.pop_back();
        if (node == goal) return goal;
        if (cost > nodes_[size_t(node)].cost) continue; // a cheaper path has since been found
        ++visited;
        if (nodes_[size_t(node)].left < nodes_[size_t(nearest)].left) nearest = node;
        for (auto& step : std::span(steps).first(graph.StepsFrom(node, steps)))
            Reach(graph, step.node, cost + step.cost, node, goal);
    }
    return nearest;
}

// Returns only the start, the corners and the end of the path. Each corner is the last point before the line from the
// previous corner is blocked.
std::vector<Vec3> Corners(const PathGraph& graph, const std::vector<Vec3>& way) {
    std::vector<Vec3> corners{way.front()};
    for (size_t i = 1; i + 1 < way.size(); ++i)
        if (graph.Blocked(corners.back(), way[i + 1])) corners.push_back(way[i]);
    corners.push_back(way.back());
    return corners;
}

PathFinder::Way Search::Run(const PathGraph& graph, Vec3 from, Vec3 to) {
    auto start = graph.NearestWalkable(from), goal = graph.NearestWalkable(to);
    if (start.node < 0 || goal.node < 0) return {};
    int end = FindEnd(graph, start.node, goal.node);
    std::vector<Vec3> way{end == goal.node ? goal.point : graph.PositionOf(end)};
    for (int node = end; node != start.node; node = nodes_[size_t(node)].parent)
        if (node != end) way.push_back(graph.PositionOf(node));
    way.push_back(start.point);
    std::ranges::reverse(way);
    return {Corners(graph, way), end == goal.node};
}

struct Finder final : Obj {
    struct Asked {
        Ptr<Component> who;
        Ref<PathGraph> graph;
        Vec3 from, to;
        PathFinder::Answer answer;
        int64_t round; // the round in which it was requested
    };

    void Run() {
        PathFinder::ApplyChanges();
        search.visited = 0;
        ++round; // requests that an answer adds wait for the next round
        while (!asked.empty() && asked.front().round < round && search.visited < NodesInOneFrame) {
            auto next = std::move(asked.front());
            asked.pop_front();
            if (next.who) Guard("path", [&] { next.answer(search.Run(*next.graph, next.from, next.to)); });
        }
    }

    Search search;
    std::deque<Asked> asked;
    int64_t round = 0;
    std::vector<Action<>> changes;
    Ref<Disposable> everyFrame = EveryFrame().Subscribe(nullptr, [this](int) { Run(); });
};

PerGame<Finder> finder;
}

void PathFinder::Request(Ptr<Component> who, Ref<PathGraph> graph, Vec3 from, Vec3 to, Answer answer) {
    Cancel(who);
    finder->asked.push_back({who, graph, from, to, std::move(answer), finder->round});
}

void PathFinder::Cancel(Ptr<Component> who) {
    std::erase_if(finder->asked, [&](auto& a) { return a.who == who; });
}

void PathFinder::QueueChange(Action<> change) { finder->changes.push_back(std::move(change)); }

void PathFinder::ApplyChanges() {
    for (auto& change : std::exchange(finder->changes, {})) Guard("path graph", change);
}
