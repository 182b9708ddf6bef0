/*
 * Executes the script nodes that set, test and calculate blackboard variables. Nodes whose texts
 * are expressions mostly pass them through Resolved, then work on the parser's tokens or values;
 * comparisons and arithmetic leave the work to Operators and turn its OpResult into a FlowControl
 * with Answer. Tests return their outcome, nodes that change something return true on success, and
 * bad expressions mostly end in context.Exception. SetNode is the one node here that changes
 * itself while running, because it may adopt a type.
 */
#include "scripting/dialog/variable_nodes.h"
#include "foundation/log/debug.h"
#include "scripting/behaviortree/variable_expr_parser.h"
#include "scripting/dialog/dialog_executor.h"

namespace Zavivuvev {
using namespace BehaviorTree;

// References can only be resolved after parsing, and against the blackboard of the current run, so
// a new parser is made for each call.
static VariableExprParser Resolved(Context& context, const std::string& expr, bool escapeString) {
    VariableExprParser parser;
    parser.Parse(expr, escapeString);
    parser.ResolveVariableRef(context.Blackboard);
    return parser;
}

// Exception is handled before the negation. Otherwise AreNotEqual would turn a failed comparison
// into true.
static FlowControl Answer(Context& context, OpResult result, const std::string& message, bool negated = false) {
    if (result == OpResult::Exception) return context.Exception(message);
    return context.Return((result == OpResult::True) != negated);
}

// Returns the variable that has the last key, or null if an earlier key doesn't lead to a variable.
static Ref<IBVariable> HolderOfLastKey(Ref<IBVariable> holder, const std::vector<std::string>& keys) {
    // Stops before the last key: for a, b, c it walks a and b and returns the variable in which c
    // is to be set. With one key or none it returns the holder it was given. Writing i + 1 avoids
    // the wraparound that size() - 1 would have with no keys.
    for (size_t i = 0; holder && i + 1 < keys.size(); ++i) {
        auto entry = holder->GetProperty(keys[i]);
        if (!entry) {
            entry = New<DictionaryVariable>();
            holder->SetProperty(keys[i], entry);
        }
        // Null if the entry is a plain value, such as a number, which can't have properties. That
        // ends the loop and tells the caller that the path is invalid.
        holder = entry->GetReference();
    }
    return holder;
}

// Returns a variable that contains the value under these keys.
static Ref<IBVariable> VariableHolding(Ref<IBValue> value, std::vector<std::string> keys) {
    // Wraps from the inside out: for keys a, b and value 5 it makes {b: 5}, then {a: {b: 5}}.
    for (; !keys.empty(); keys.pop_back()) {
        auto dictionary = New<DictionaryVariable>();
        dictionary->SetProperty(keys.back(), value);
        value = dictionary;
    }
    // A value that is a variable itself, such as a dictionary made above, is used directly and not
    // wrapped.
    if (auto variable = value->GetReference()) return variable;
    return New<PrimitiveVariable>(value);
}

// Null values and references don't fix the type, so a later run can still adopt one. Once set, the
// type applies to all later runs of this node.
void SetNode::AdoptTypeOf(Ref<IBValue> present) {
    if (typeID == NoType && present && present->GetTypeID() != BType::Null && !present->GetReference())
        typeID = present->GetTypeID();
}

FlowControl SetNode::Execute(Context& context) {
    std::string varName;
    std::vector<std::string> keys;
    if (!Resolved(context, name, /*escapeString=*/false).GetResolvedVariableTokens(varName, keys))
        return context.Exception("Requires a variable expr (@SetNode): VarName=" + varName);
    auto variable = context.Blackboard->GetVar(varName);
    auto source = Resolved(context, value, /*escapeString=*/true);

    auto holder = HolderOfLastKey(variable, keys);
    // A null holder is an error only if the variable exists. If it doesn't, the variable is
    // created below, along with dictionaries for its keys.
    if (variable && !holder) return context.Exception("Invalid properties (@SetNode): VarName=" + varName);
    if (holder) AdoptTypeOf(keys.empty() ? holder->GetValue() : holder->GetProperty(keys.back()));

    auto newValue = typeID == NoType ? source.GetResolvedValue() : source.GetResolvedValue(typeID);
    if (!newValue)
        return context.Exception(Format("Cannot resolve value string (@SetNode): Value={0}TypeID={1}", value, typeID));
    // NullTestNode rejects a TextValue as literal text, so the variable gets a StringValue with
    // the same characters.
    if (As<TextValue>(newValue)) newValue = New<StringValue>(newValue->ToString());

    // With keys, an existing variable is changed in place and isStaticVar has no effect. Without
    // keys, the whole variable is replaced.
    if (holder && !keys.empty())
        holder->SetProperty(keys.back(), newValue);
    else if (isStaticVar)
        context.Blackboard->SetStaticVar(varName, VariableHolding(newValue, keys));
    else
        context.Blackboard->SetVar(varName, VariableHolding(newValue, keys));
    return context.Return(true);
}

FlowControl UnsetNode::Execute(Context& context) {
    context.Blackboard->UnsetVar(VarName);
    return context.Return(true);
}

FlowControl EvalNode::Execute(Context& context) {
    context.Blackboard->Evaluate(expr);
    return context.Return(true);
}

FlowControl LogNode::Execute(Context& context) {
    // The cast throws std::bad_cast if the context isn't a DialogContext, so this node can run
    // only in a dialogue.
    auto& dialog = dynamic_cast<DialogContext&>(context);
    if (dialog.OnLog)
        dialog.OnLog(dialog, *this);
    else
        Debug::Log(Debug::Quests, context.Blackboard->GetStringFromExpr(value));
    return context.Return(true);
}

FlowControl NullTestNode::Execute(Context& context) {
    auto parts = Resolved(context, value, /*escapeString=*/false).GetResolvedValues();
    std::string where = " (@" + Name() + "Node): Value=" + value;
    if (parts.empty()) return context.Exception("Requires variable expr." + where);
    if (As<TextValue>(parts[0])) return context.Exception("Requires a variable, not text." + where);
    // Only the first value counts. For a null value, IsNull gives true == true and IsNotNull gives
    // true == false.
    return context.Return((parts[0]->GetTypeID() == BType::Null) == wantsNull);
}

FlowControl TruthTestNode::Execute(Context& context) {
    auto parts = Resolved(context, value, /*escapeString=*/false).GetResolvedValues();
    auto converted = parts.empty() ? nullptr : parts[0]->ConvertTo(BType::Bool);
    if (auto truth = As<BoolValue>(converted)) return context.Return(truth->Value == wanted);
    std::string where = " (@" + Name() + "Node): Value=" + value;
    // The conversion gave something other than a bool. For example, a BlackboardVariableBase
    // answers with Const->Null.
    if (converted) return context.Exception("Expr is not valid or variable is not existed" + where);
    return context.Exception((wanted ? "Requires variable expr" : "Requires variable expr.") + where);
}

FlowControl ComparisonNode::Execute(Context& context) {
    std::string message;
    auto equality = [&] { return Operators::AreEqual(context.Blackboard, value1, value2, Name() + "Node", message); };
    auto order = [&](CompareOp op, const std::string& label) {
        return Operators::CompareNumber(context.Blackboard, value1, value2, op, label, message);
    };
    OpResult result = OpResult::False;
    switch (kind) {
    case Kind::AreEqual:
    // Both kinds ask for equality; Answer reverses the result for AreNotEqual.
    case Kind::AreNotEqual: result = equality(); break;
    case Kind::Greater: result = order(CompareOp::Greater, "GreaterNode"); break;
    case Kind::GreaterOrEqual: result = order(CompareOp::GreaterOrEqual, "GreaterOrEqualNode"); break;
    case Kind::Less: result = order(CompareOp::Less, "Less"); break;
    case Kind::LessOrEqual: result = order(CompareOp::LessOrEqual, "LessOrEqual"); break;
    }
    return Answer(context, result, message, /*negated=*/kind == Kind::AreNotEqual);
}

FlowControl ArithmeticNode::Execute(Context& context) {
    // Inc and Dec keep this 1 and ignore `value`.
    Ref<IBValue> operand = New<IntValue>(1);
    if (kind == Kind::Add || kind == Kind::Subtract)
        operand = Resolved(context, value, /*escapeString=*/true).GetResolvedValue(BType::String);
    // The condition covers both comparisons, so Add and Inc give 1, Subtract and Dec give -1.
    // Subtracting "3" passes the operand "3" with sign -1.
    int sign = kind == Kind::Add || kind == Kind::Inc ? 1 : -1;
    std::string message;
    auto result = Operators::AddVarNumber(context.Blackboard, name, operand, sign, Name() + "Node", message);
    return Answer(context, result, message);
}
}
