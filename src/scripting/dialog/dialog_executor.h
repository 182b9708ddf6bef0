// Runs the trees that DialogReader builds. The game calls Run until the context finishes, and handles each result:
//   ReturnAndSuspend   ReturnedNode() is a Say or an Event; the next run continues after it
//   Finish             PendingNode is a Speak, SpeakAndWait, Choose or Continue, or null at the tree's end
//   Yield              a node is waiting
//   Exception          ReturnedNode() has failed, with Message()
#pragma once
#include "engine/object/fn.h"
#include "scripting/behaviortree/context.h"

namespace Zavivuvev {
class LogNode;
class WaitForCharacterStateNode;
class WaitForSignalNode;
class WaitNode;

class DialogContext final : public BehaviorTree::Context {
public:
    template<class N> using Handler = Fn<bool(DialogContext&, N&)>;

    Ref<BehaviorTree::Node> StartNode;
    Handler<LogNode> OnLog; // null: the node writes to the log itself
    // These return whether the event that the node waits for has occurred. Without a handler, the node doesn't wait.
    Handler<WaitNode> OnWait;
    Handler<WaitForCharacterStateNode> OnWaitForCharacterState;
    Handler<WaitForSignalNode> OnWaitForSignal;

    void ResetNodeHandlers();
};

namespace DialogExecutor {
Ref<DialogContext> CreateContext(Ref<BehaviorTree::Node> root); // the caller must set its Blackboard
BehaviorTree::FlowControl Run(Ref<DialogContext> context);
// Returns the first Dialog, BubbleTalk, Seq or Rand with this ID, in the order of the text, or null if there is none.
Ref<BehaviorTree::Node> FindNode(Ref<BehaviorTree::Node> root, const std::string& id);
}

// The scripts' clock, in seconds. It stays at 0 until SetTimeGetter is called.
namespace Time {
double time();
void SetTimeGetter(Fn<double()> getter);
}
}
