/*
 * Connects dialogue trees to the generic executor, finds labelled groups in them and supplies the
 * scripts' clock. A new context remembers its root as StartNode.
 */
#include "scripting/dialog/dialog_executor.h"
#include "scripting/dialog/dialog_nodes.h"

namespace Zavivuvev {
void DialogContext::ResetNodeHandlers() {
    OnLog = nullptr;
    OnWait = nullptr;
    OnWaitForCharacterState = nullptr;
    OnWaitForSignal = nullptr;
}

Ref<DialogContext> DialogExecutor::CreateContext(Ref<BehaviorTree::Node> root) {
    auto context = BehaviorTree::Executor<DialogContext>::CreateContext(root);
    context->StartNode = root;
    return context;
}

BehaviorTree::FlowControl DialogExecutor::Run(Ref<DialogContext> context) {
    return BehaviorTree::Executor<DialogContext>::Run(context);
}

// Searches depth first and tests a group before its children. An empty `id` matches the first
// labelled group that has no ID.
Ref<BehaviorTree::Node> DialogExecutor::FindNode(Ref<BehaviorTree::Node> root, const std::string& id) {
    if (auto* labelled = dynamic_cast<Labelled*>(root.get()); labelled && labelled->ID == id) return root;
    for (auto& child : root->Children())
        if (auto found = FindNode(child, id)) return found;
    return nullptr;
}

namespace {
struct ScriptClock final : Obj {
    Fn<double()> timeGetter;
};
PerGame<ScriptClock> scriptClock;
}

double Time::time() { return scriptClock->timeGetter ? scriptClock->timeGetter() : 0; }

// An empty getter sets the clock back to 0.
void Time::SetTimeGetter(Fn<double()> getter) { scriptClock->timeGetter = std::move(getter); }
}
