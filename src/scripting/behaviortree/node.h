// Scripts are trees of nodes. The position of a run is stored in its context. A node's Execute checks the context and
// returns how to continue, and can be called several times. So a run can stop at any node and continue a frame or an
// hour later, and many runs can use one tree.
#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

namespace BehaviorTree {
class Context;

enum class FlowControl {
    Undefined,        // before Context::ResetExecution
    Yield,            // not finished: the next run executes the same node again
    Return,           // finished with a result: the parent continues
    ReturnAndSuspend, // like Return, but the parent continues in the next run
    ExecuteChild,     // the child passed to Context::ExecuteChild is next
    ExecuteCurrent,
    Finish,    // the whole run is over
    Exception, // the run has failed; see Context::Message
};
enum class NodeModifier { None, True, False, Not }; // how a node's own result is changed

class Node : public Obj { // this class itself is a leaf that succeeds
public:
    explicit Node(std::string name = "") : nodeName(std::move(name)) {}
    virtual FlowControl Execute(Context& context);
    std::string Name() const; // the name that the node was given, or the name of its class
    virtual std::string ToString() const { return Name(); }

    std::string Place; // where the node was written, such as "Player.xml:12"; for the log
    NodeModifier OutModifier = NodeModifier::None;
    bool FilterOut(bool result) const;

    virtual void AddChild(Ref<Node> node);
    Ref<Node> GetChild(int index) const { return children.empty() ? nullptr : children.at(size_t(index)); }
    int GetChildCount() const { return int(children.size()); }
    const std::vector<Ref<Node>>& Children() const { return children; }
    Ptr<Node> Parent() const { return parent; }
    int Depth() const { return depth; }
    void SetParent(Ptr<Node> p) { parent = p; }
    void SetDepth(int d) { depth = d; }

private:
    const std::string nodeName;
    Ptr<Node> parent;
    std::vector<Ref<Node>> children;
    int depth = -1;
};

class SequenceNode : public Node { // runs its children one by one, until one fails
public:
    using Node::Node;
    FlowControl Execute(Context& context) override;
};

class SelectorNode : public Node { // runs its children one by one, until one succeeds
public:
    using Node::Node;
    FlowControl Execute(Context& context) override;

protected:
    virtual int GetNextChildIndex(Context& context, bool isFirstTime); // -1: none
};
}
