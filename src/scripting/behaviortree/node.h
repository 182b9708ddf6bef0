// Scripts as trees of nodes. A node is written as a step that can be asked again: it looks at the context, which knows
// the whole position of a run, and answers how to go on. So a run can stop at any node and go on a frame or an hour later,
// and one tree serves many runs.
#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

namespace BehaviorTree {
class Context;

enum class FlowControl {
    Undefined,        // before the first run
    Yield,            // not finished: the next run asks the same node again
    Return,           // finished with a result: the parent is next
    ReturnAndSuspend, // the same, but the parent comes with the next run
    ExecuteChild,     // the child just named is next
    ExecuteCurrent,
    Finish,    // the whole run is over
    Exception, // it has failed, with a message
};
enum class NodeModifier { None, True, False, Not }; // what becomes of a node's own result

class Node : public Obj { // as it is: a leaf that succeeds
public:
    explicit Node(std::string name = "") : nodeName(std::move(name)) {}
    virtual FlowControl Execute(Context& context);
    std::string Name() const; // the one given, or else its class
    virtual std::string ToString() const { return Name(); }

    std::string Place; // where it was written, for the log: "Player.xml:12"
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

class SequenceNode : public Node { // all of them, until one fails
public:
    using Node::Node;
    FlowControl Execute(Context& context) override;
};

class SelectorNode : public Node { // one after another, until one succeeds
public:
    using Node::Node;
    FlowControl Execute(Context& context) override;

protected:
    virtual int GetNextChildIndex(Context& context, bool isFirstTime); // -1: there is none left
};
}
