#include "scripting/behaviortree/node.h"
#include "engine/object/guard.h"
#include "scripting/behaviortree/context.h"

namespace BehaviorTree {
FlowControl Node::Execute(Context& context) { return context.Return(true); }

std::string Node::Name() const { return nodeName.empty() ? ClassName(*this) : nodeName; }

bool Node::FilterOut(bool result) const {
    switch (OutModifier) {
    case NodeModifier::True: return true;
    case NodeModifier::False: return false;
    case NodeModifier::Not: return !result;
    default: return result;
    }
}

void Node::AddChild(Ref<Node> node) {
    node->parent = this;
    node->depth = depth + 1;
    children.push_back(std::move(node));
}

FlowControl SequenceNode::Execute(Context& context) {
    auto& child = context.GetChildNodeState(); // the child that has just returned, if any
    if (child.node && !child.result) return context.Return(FilterOut(false));
    int next = child.node ? child.siblingIndex + 1 : 0;
    return next < GetChildCount() ? context.ExecuteChild(GetChild(next), next) : context.Return(FilterOut(true));
}

FlowControl SelectorNode::Execute(Context& context) {
    auto& child = context.GetChildNodeState();
    if (child.node && child.result) return context.Return(FilterOut(true));
    int next = GetChildCount() ? GetNextChildIndex(context, !child.node) : -1;
    return next < 0 ? context.Return(FilterOut(false)) : context.ExecuteChild(GetChild(next), next);
}

int SelectorNode::GetNextChildIndex(Context& context, bool isFirstTime) {
    int next = isFirstTime ? 0 : context.GetChildNodeState().siblingIndex + 1;
    return next < GetChildCount() ? next : -1;
}
}
