/*
 * Defines what dialogue nodes do when they run. Waits ask a handler of the context or the scripts'
 * clock, while lines, events and choices hand control to the game by suspending or finishing the
 * run. The context must be a DialogContext, because the cast in AsDialog throws std::bad_cast for
 * another type.
 */
#include "scripting/dialog/dialog_nodes.h"
#include "foundation/collections.h"
#include "foundation/text/format.h"
#include "scripting/dialog/dialog_executor.h"

namespace Zavivuvev {
static DialogContext& AsDialog(Context& context) { return dynamic_cast<DialogContext&>(context); }

template<class N> static bool IsWaitOver(DialogContext::Handler<N> DialogContext::* which, Context& context, N& node) {
    auto& handler = AsDialog(context).*which;
    return !handler || handler(AsDialog(context), node);
}

static std::string NamesOfBits(EventBits mask) {
    std::string names;
    for (int bit = 1; bit <= int(EventBits::Max); bit <<= 1)
        if (HasAny(mask, EventBits(bit))) names += (names.empty() ? "" : ", ") + ::Name(EventBits(bit));
    return names.empty() ? ::Name(mask) : names;
}

void WaitNode::AddCondition(PropertyType property, std::string value, OperationType operation) {
    Conditions.push_back({property, std::move(value), operation});
}

FlowControl WaitNode::Execute(Context& context) {
    return context.Return(IsWaitOver(&DialogContext::OnWait, context, *this));
}

std::string WaitNode::ToString() const {
    return Format("{0}[E={1}] of {2}", Name(), NamesOfBits(EventBitMask), Parent() ? Parent()->ToString() : "");
}

FlowControl WaitForSecondsNode::Execute(Context& context) {
    // The first execution only records the time and yields, even if `seconds` is 0. With 2 seconds
    // from time 10, the node still waits at 12 and succeeds after that. `waiting` is then false,
    // so another execution starts a new wait.
    if (!std::exchange(waiting, true)) {
        startTime = Time::time();
        return context.Yield();
    }
    waiting = Time::time() - startTime <= seconds;
    return waiting ? context.Yield() : context.Return(true);
}

FlowControl WaitForSignalNode::Execute(Context& context) {
    return IsWaitOver(&DialogContext::OnWaitForSignal, context, *this) ? context.Return(true) : context.Yield();
}

FlowControl WaitForCharacterStateNode::Execute(Context& context) {
    return IsWaitOver(&DialogContext::OnWaitForCharacterState, context, *this) ? context.Return(true) : context.Yield();
}

void TriggerNode::AddChild(Ref<Node> node) {
    SequenceNode::AddChild(node);
    // The type needs its namespace here, because the member of the same name hides it.
    if (!WaitNode) WaitNode = As<Zavivuvev::WaitNode>(node);
}

std::string QuestNode::ToString() const { return Format("{0}[Q={1},P={2}]", Name(), ID, Phase); }

int RandNode::GetNextChildIndex(Context&, bool isFirstTime) {
    return isFirstTime ? Random::Range(0, GetChildCount()) : -1;
}

FlowControl SuspendingNode::Execute(Context& context) { return context.ReturnAndSuspend(true); }

FlowControl FinishingNode::Execute(Context& context) {
    context.PendingNode = Ref(this);
    return context.Finish();
}

FlowControl ChooseNode::Execute(Context& context) {
    // The original text is kept and expanded on each run, so a repeated question shows the current
    // values of its variables.
    text = context.Blackboard->GetStringFromExpr(originText);
    return FinishingNode::Execute(context);
}
}
