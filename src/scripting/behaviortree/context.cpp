/*
 * Runs a tree with its own stack of node states instead of recursion, so that a run can stop at a
 * node and continue later. Nodes call functions such as Yield, Return or ExecuteChild, which
 * record the next flow; Run then changes the depth and executes the node there.
 */
#include "scripting/behaviortree/context.h"

namespace BehaviorTree {
// `depth` must not be negative. After ResetExecution the current depth is -1, so only the child
// state is usable until Run enters the root.
NodeState& Context::StateAt(int depth) {
    while (executionStates.size() <= size_t(depth)) executionStates.emplace_back();
    return executionStates[size_t(depth)];
}

void Context::ResetExecution(Ref<Node> node) {
    currentDepth = -1;
    executionStates.clear();
    ExecuteChild(std::move(node), 0);
}

FlowControl Context::Yield() {
    ++GetCurrentNodeState().yieldCount;
    return flowCtrl = FlowControl::Yield;
}

FlowControl Context::Return(bool result) { return Return(result, FlowControl::Return); }

FlowControl Context::ReturnAndSuspend(bool result) { return Return(result, FlowControl::ReturnAndSuspend); }

FlowControl Context::Return(bool result, FlowControl flow) {
    GetCurrentNodeState().result = result;
    // Clears what this node's own child left behind; the result stays in this node's state, where
    // the parent reads it.
    GetChildNodeState().Reset();
    return End(flow);
}

FlowControl Context::ExecuteChild(Ref<Node> node, int siblingIndex) {
    GetChildNodeState() = {std::move(node), siblingIndex};
    return flowCtrl = FlowControl::ExecuteChild;
}

FlowControl Context::Finish() { return End(FlowControl::Finish); }

FlowControl Context::Exception(std::string msg) {
    message = std::move(msg);
    return End(FlowControl::Exception);
}

FlowControl Context::End(FlowControl flow) {
    returnedNode = GetCurrentNodeState().node;
    return flowCtrl = flow;
}

FlowControl Context::ExecuteCurrent() {
    auto node = GetCurrentNodeState().node;
    try {
        return node->Execute(*this);
    } catch (const std::exception& e) {
        return Exception(e.what() + (" (@" + node->ToString()) + ")");
    }
}

FlowControl Context::Run() {
    auto flow = flowCtrl;
    // A yielded node is executed again, whereas a suspended one has already returned, so its
    // parent continues.
    if (flow == FlowControl::Yield) flow = FlowControl::ExecuteCurrent;
    if (flow == FlowControl::ReturnAndSuspend) flow = FlowControl::Return;
    for (;;) switch (flow) {
        case FlowControl::Return:
            if (currentDepth == 0) return Finish();
            --currentDepth;
            flow = ExecuteCurrent();
            break;
        case FlowControl::ExecuteChild:
            ++currentDepth;
            flow = ExecuteCurrent();
            break;
        case FlowControl::ExecuteCurrent: flow = ExecuteCurrent(); break;
        default: return flow;
        }
}
}
