// Runs the trees that DialogReader builds. The host runs a context once a frame, and acts on where it stops:
//   ReturnAndSuspend   at ReturnedNode(), a Say or an Event; the next run goes on behind it
//   Finish             with a PendingNode (Speak, SpeakAndWait, Choose, Continue), or without one at the tree's end
//   Yield              a node waits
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
    Handler<LogNode> OnLog; // none: the node writes to the log itself
    // Whether what the node waits for has come. Without a handler it has.
    Handler<WaitNode> OnWait;
    Handler<WaitForCharacterStateNode> OnWaitForCharacterState;
    Handler<WaitForSignalNode> OnWaitForSignal;

    void ResetNodeHandlers();
};

namespace DialogExecutor {
Ref<DialogContext> CreateContext(Ref<BehaviorTree::Node> root); // the caller gives it a blackboard
BehaviorTree::FlowControl Run(Ref<DialogContext> context);
// The first Dialog, BubbleTalk, Seq or Rand of that ID, in the order of the text. Null when there is none.
Ref<BehaviorTree::Node> FindNode(Ref<BehaviorTree::Node> root, const std::string& id);
}

// The scripts' clock, in seconds. It stands at 0 until the host says where to read it.
namespace Time {
double time();
void SetTimeGetter(Fn<double()> getter);
}
}
