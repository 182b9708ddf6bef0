/*
 * Times one run of a behavior tree per node, and the expansion of references in a text.
 */
#include "bench.h"
#include "scripting/behaviortree/context.h"

namespace BehaviorTree {
// Counts each node it creates: 10 children at depth 3 give 1 + 10 + 100 + 1,000 = 1,111.
static Ref<Node> Tree(int children, int depth, int& count) {
    auto node = New<SequenceNode>();
    ++count;
    for (int i = 0; depth && i < children; ++i) node->AddChild(Tree(children, depth - 1, count));
    return node;
}

BENCHMARK_OF(behaviortree) {
    int count = 0;
    auto root = Tree(10, 3, count);
    auto context = Executor<>::CreateContext(root);
    double run = bench::Micros(50, [&] {
        context->ResetExecution(root);
        Executor<>::Run(context);
    });
    bench::ReportAtMost("a tree of 1,000 nodes", run * 1000 / count, 1000, "us");

    auto board = New<Blackboard>();
    // Only one of the two references below has a variable on this board.
    board->SetVar("name", New<PrimitiveVariable>(New<StringValue>("Ann")));
    double expand = bench::Micros(2000, [&] { board->GetStringFromExpr("{$name} has {$coins} coins"); });
    bench::Info("a text with two references", expand, "us");
}
}
