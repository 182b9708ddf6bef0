// The dialogs that run a trigger's own script, within one frame. It takes the event that has set it off out of the
// store, and may continue at a Dialog or a BubbleTalk, which is then queued with a copy of the variables.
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
    virtual Ref<DialogBase> DialogAt(Ref<Zavivuvev::DialogNode> node, Origin next);
    virtual Ref<DialogBase> BubbleTalkAt(Ref<Zavivuvev::BubbleTalkNode> node, Origin next);
    virtual bool OnWaitNode(const Zavivuvev::WaitNode& node);

private:
    void SetNodeHandler(Zavivuvev::DialogContext& started) final;
    void OnFinished(Ref<BehaviorTree::Node> pendingNode) final;
    void OnYielded() final;

    DialogEventStorage& triggeredEvents;
};

// Of the system talker: its dialogs leave the UI state alone, and its bubbles may be spoken by an NPC.
class SysTriggerDialog final : public TriggerDialog {
public:
    using TriggerDialog::TriggerDialog;

private:
    Ref<DialogBase> DialogAt(Ref<Zavivuvev::DialogNode> node, Origin next) override;
    Ref<DialogBase> BubbleTalkAt(Ref<Zavivuvev::BubbleTalkNode> node, Origin next) override;
    bool OnWaitNode(const Zavivuvev::WaitNode& node) override;
};
