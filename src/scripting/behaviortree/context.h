#pragma once
#include "scripting/behaviortree/blackboard.h"
#include "scripting/behaviortree/node.h"
#include <deque>

namespace BehaviorTree {
struct NodeState {
    Ref<Node> node;
    int siblingIndex = -1;
    bool result = false; // valid once the node has returned
    int yieldCount = 0;

    void Reset() { *this = {}; }
    bool IsNull() const { return !node; }
};

// One run of a tree: its current position and its blackboard. To return a result, nodes call one of its functions.
class Context : public Obj {
public:
    Ref<BehaviorTree::Blackboard> Blackboard;
    Ref<Node> PendingNode; // the node that ended the run, for the game to handle; null: none

    int CurrentDepth() const { return currentDepth; }
    FlowControl Flow() const { return flowCtrl; }
    Ref<Node> ReturnedNode() const { return returnedNode; } // the last node that returned, finished or failed
    const std::string& Message() const { return message; }  // why the run failed
    NodeState& GetCurrentNodeState() { return StateAt(currentDepth); }
    NodeState& GetChildNodeState() { return StateAt(currentDepth + 1); }

    virtual void ResetExecution(Ref<Node> node);
    virtual FlowControl Yield();
    virtual FlowControl Return(bool result);
    virtual FlowControl ReturnAndSuspend(bool result);
    virtual FlowControl ExecuteChild(Ref<Node> node, int siblingIndex);
    virtual FlowControl Finish();
    virtual FlowControl Exception(std::string msg);

private:
    template<class> friend struct Executor;
    FlowControl Run();
    NodeState& StateAt(int depth);
    FlowControl Return(bool result, FlowControl flow);
    FlowControl End(FlowControl flow);
    FlowControl ExecuteCurrent();

    std::deque<NodeState> executionStates; // indexed by depth; references to the states stay valid when more are added
    int currentDepth = 0;
    FlowControl flowCtrl = FlowControl::Undefined;
    Ref<Node> returnedNode;
    std::string message;
};

// Runs trees in contexts of type T.
template<class T = Context> struct Executor {
    static Ref<T> CreateContext(Ref<Node> root) {
        auto context = New<T>();
        context->ResetExecution(std::move(root));
        return context;
    }
    static FlowControl ExecuteNode(Ref<Node> node, Ref<T> context) { return node->Execute(*context); }
    // Runs nodes until one yields, suspends or ends the run. If a node throws, the run fails, and Message() names it.
    static FlowControl Run(Ref<T> context) { return context->Context::Run(); }
};
}
