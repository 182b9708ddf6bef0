// Dialogs that run a trigger's own script, within one frame. They remove the event that fired the trigger from the
// store. The script can continue with a Dialog or BubbleTalk, which is queued with a copy of the variables.
#pragma once
#include "characters/dialogs/event_storage.h"
#include "characters/dialogs/script_dialog.h"

namespace Zavivuvev {
struct BubbleTalkNode;
struct DialogNode;
}

class TriggerDialog : public ScriptDialog {
public:
    TriggerDialog(Ptr<Talk> talk, Ref<DialogTriggerStatus> status, DialogEventStorage& triggeredEvents);
    void RunToEnd();

protected:
    virtual Ref<DialogBase> NewDialog(Ref<Zavivuvev::DialogNode> node, Origin next);
    virtual Ref<DialogBase> NewBubbleTalk(Ref<Zavivuvev::BubbleTalkNode> node, Origin next);
    virtual bool OnWaitNode(const Zavivuvev::WaitNode& node);

private:
    void SetNodeHandler(Zavivuvev::DialogContext& started) final;
    void OnFinished(Ref<BehaviorTree::Node> pendingNode) final;
    void OnYielded() final;

    DialogEventStorage& triggeredEvents;
};

// The TriggerDialog of the system talker, whose dialogs don't change the UI state. An NPC can speak its bubbles.
class SysTriggerDialog final : public TriggerDialog {
public:
    using TriggerDialog::TriggerDialog;

private:
    Ref<DialogBase> NewDialog(Ref<Zavivuvev::DialogNode> node, Origin next) override;
    Ref<DialogBase> NewBubbleTalk(Ref<Zavivuvev::BubbleTalkNode> node, Origin next) override;
    bool OnWaitNode(const Zavivuvev::WaitNode& node) override;
};
