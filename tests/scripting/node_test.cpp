/*
 * Tests how behaviour tree nodes combine results and how a run is interrupted and resumed. Make
 * builds a group from the names of its leaves, and each leaf writes its name into said when it is
 * executed. Result then runs the tree until it finishes or fails, so said shows which leaves were
 * reached and in what order.
 */
#include "game_test.h"
#include "scripting/behaviortree/context.h"

namespace BehaviorTree {
namespace {
struct Leaf : Node { // records its name, which also determines its result
    Texts* said;

    Leaf(const char* name, Texts* said) : Node(name), said(said) {}

    FlowControl Execute(Context& context) override {
        auto name = ToString();
        int asked = context.GetCurrentNodeState().yieldCount;
        // A leaf that has yielded adds how often, so "wait1" is its second execution.
        said->push_back(name + (asked ? std::to_string(asked) : ""));
        // It yields at 0 and 1 and succeeds at 2, which makes two interruptions.
        if (name == "wait" && asked < 2) return context.Yield();
        // This leaf succeeds too, but the run is suspended after it.
        if (name == "stop") return context.ReturnAndSuspend(true);
        if (name == "throw") throw std::runtime_error("no such town");
        return context.Return(name != "bad");
    }
};

struct Nodes : GameTest {
    Texts said;

    template<class T> Ref<Node> Make(std::vector<const char*> leaves, NodeModifier modifier = NodeModifier::None) {
        auto node = New<T>();
        node->OutModifier = modifier;
        for (auto* name : leaves) node->AddChild(New<Leaf>(name, &said));
        return node;
    }

    // Runs to the end. Returns the result, and how often the run was interrupted.
    std::string Result(Ref<Node> root) {
        auto context = Executor<>::CreateContext(root);
        // Counts only the runs that ended early; the last one, which finishes or fails, is not
        // included.
        int runs = 0;
        while (Executor<>::Run(context) != FlowControl::Finish && context->Flow() != FlowControl::Exception) ++runs;
        EXPECT_EQ(Executor<>::Run(context), context->Flow()) << "it stays finished";
        if (context->Flow() == FlowControl::Exception) return context->Message();
        EXPECT_EQ(context->ReturnedNode(), root);
        return (context->GetCurrentNodeState().result ? "true " : "false ") + std::to_string(runs);
    }
};

TEST_F(Nodes, SequencesAndSelectorsCombineTheirChildren) {
    using enum NodeModifier;
    EXPECT_EQ(Result(New<Node>()), "true 0");
    EXPECT_EQ(Result(Make<SequenceNode>({})), "true 0");
    EXPECT_EQ(Result(Make<SelectorNode>({})), "false 0");
    // The sequence ends at "bad", so "b" is not executed, and Not turns the failure into a
    // success. The selector below ends at "c" in the same way, and False overrides its success.
    EXPECT_EQ(Result(Make<SequenceNode>({"a", "bad", "b"}, Not)), "true 0");
    EXPECT_EQ(Result(Make<SelectorNode>({"bad", "c", "d"}, False)), "false 0");
    EXPECT_EQ(said, (Texts{"a", "bad", "bad", "c"}));
}

TEST_F(Nodes, ARunCanPauseAndContinueWhereItWas) {
    auto root = Make<SequenceNode>({"a"});
    root->AddChild(Make<SelectorNode>({"bad", "wait"}));
    root->AddChild(New<Leaf>("stop", &said));
    root->AddChild(New<Leaf>("b", &said));
    // Two of the three interruptions come from "wait" and one from "stop". No leaf before them is
    // executed again.
    EXPECT_EQ(Result(root), "true 3");
    EXPECT_EQ(said, (Texts{"a", "bad", "wait", "wait1", "wait2", "stop", "b"}));
}

TEST_F(Nodes, AFailingNodeIsNamed) {
    auto root = Make<SequenceNode>({"a"});
    root->AddChild(Make<SelectorNode>({"throw", "b"}));
    // The error names the leaf that threw, not the groups around it.
    EXPECT_EQ(Result(root), "no such town (@throw)");
}

TEST_F(Nodes, TreesCanBeDeep) {
    Ref<Node> root = New<SequenceNode>(), node = root;
    for (int i = 0; i < 1000; ++i) {
        auto child = New<SequenceNode>();
        node->AddChild(child);
        node = child;
    }
    node->AddChild(New<Leaf>("end", &said));
    // All the levels are entered and left within a single run.
    EXPECT_EQ(Result(root), "true 0");
    EXPECT_EQ(said, Texts{"end"});
}
}
}
