// The nodes of a dialogue script that read and change the blackboard. Their texts are expressions. Most nodes end
// the run with a message if their expressions are invalid.
#pragma once
#include "scripting/behaviortree/operators.h"
#include "scripting/dialog/dialog_nodes.h"

namespace Zavivuvev {
class SetNode final : public Node {
public:
    // With this type ID, the node adopts the type of the first value that it replaces, and keeps it.
    static constexpr int NoType = -1;

    SetNode(std::string name, std::string value, int typeID, bool isStaticVar)
        : Node("Set"), name(std::move(name)), value(std::move(value)), isStaticVar(isStaticVar), typeID(typeID) {}
    FlowControl Execute(Context& context) override;

private:
    void AdoptTypeOf(Ref<BehaviorTree::IBValue> present);

    const std::string name, value;
    const bool isStaticVar;
    int typeID;
};

class UnsetNode final : public Node {
public:
    explicit UnsetNode(std::string name) : Node("Unset"), VarName(std::move(name)) {}
    const std::string VarName; // a name without $, not an expression
    FlowControl Execute(Context& context) override;
};

class EvalNode final : public Node {
public:
    explicit EvalNode(std::string expr) : Node("Eval"), expr(std::move(expr)) {}
    const std::string expr;
    FlowControl Execute(Context& context) override;
};

class LogNode final : public Node {
public:
    explicit LogNode(std::string value) : Node("Log"), value(std::move(value)) {}
    const std::string value;
    FlowControl Execute(Context& context) override;
};

// Implements IsNull and IsNotNull.
class NullTestNode final : public Node {
public:
    NullTestNode(bool wantsNull, std::string value)
        : Node(wantsNull ? "IsNull" : "IsNotNull"), wantsNull(wantsNull), value(std::move(value)) {}
    FlowControl Execute(Context& context) override;

private:
    const bool wantsNull;
    const std::string value;
};

// Implements IsTrue and IsFalse.
class TruthTestNode final : public Node {
public:
    TruthTestNode(bool wanted, std::string value)
        : Node(wanted ? "IsTrue" : "IsFalse"), wanted(wanted), value(std::move(value)) {}
    FlowControl Execute(Context& context) override;

private:
    const bool wanted;
    const std::string value;
};

class ComparisonNode final : public Node {
public:
    NESTED_ENUM(Kind, AreEqual, AreNotEqual, Greater, GreaterOrEqual, Less, LessOrEqual)

    ComparisonNode(Kind kind, std::string value1, std::string value2)
        : Node(::Name(kind)), kind(kind), value1(std::move(value1)), value2(std::move(value2)) {}
    FlowControl Execute(Context& context) override;

private:
    const Kind kind;
    const std::string value1, value2;
};

// Changes the number in its variable instead of replacing the variable, which copies of the blackboard share.
class ArithmeticNode final : public Node {
public:
    NESTED_ENUM(Kind, Add, Subtract, Inc, Dec)

    ArithmeticNode(Kind kind, std::string name, std::string value)
        : Node(::Name(kind)), kind(kind), name(std::move(name)), value(std::move(value)) {}
    FlowControl Execute(Context& context) override;

private:
    const Kind kind;
    const std::string name, value;
};
}
