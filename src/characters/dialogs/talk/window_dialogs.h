// The dialogs that show their lines and choices in the DialogWidget.
#pragma once
#include "characters/dialogs/script_dialog.h"

namespace Zavivuvev {
class ChooseNode;
struct DialogNode;
}
class DialogWidget;

// Base of the dialogs that use the dialog window. The script starts at the first Seq node without an ID in `node`, if
// there is one.
class WindowDialog : public ScriptDialog {
public:
    WindowDialog(Origin origin, Ref<Zavivuvev::DialogNode> node);
    ~WindowDialog() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnStop() override;
    bool OnMessage(Ref<EventBase> msg) override;
    Ptr<WidgetBase> GetWidget() const override;

protected:
    virtual Ptr<PhysicalObject> BubbleSpeaker() const = 0;
    virtual void OnContinued() {}
    Ptr<DialogWidget> Window() const; // null once something else has closed the window

    const Ref<Zavivuvev::DialogNode> dialogNode;
    int32_t speakerRefID = 0; // the NPC who speaks; 0: the Talk's own character

private:
    void OnSuspended(Ref<BehaviorTree::Node> node) final;
    void OnFinished(Ref<BehaviorTree::Node> pendingNode) final;
    void ShowChoices(const Zavivuvev::ChooseNode& choice);
    bool IsDisabled(const std::string& disableIf, const Zavivuvev::ChooseNode& choice) const;
    void ContinueAfterChoose(int index);
    void ContinueOrQuit(const std::string& refID);
};

// A conversation that needs the player's full attention. Meanwhile, the UI is in its dialog state.
class MainTalkDialog final : public WindowDialog {
public:
    using WindowDialog::WindowDialog;
    void OnStart() override;
    void OnUpdate() override;
    void OnStop() override;

private:
    void SetNodeHandler(Zavivuvev::DialogContext& started) override;
    Ptr<PhysicalObject> BubbleSpeaker() const override;
};

// A message from the system talker, shown on top of the current screen. When it ends, it either closes the window or
// leaves it open until the player closes it.
class ModelessTalkDialog final : public WindowDialog {
public:
    using WindowDialog::WindowDialog;
    void OnStart() override;
    void OnUpdate() override;
    void OnStop() override;

private:
    Ptr<PhysicalObject> BubbleSpeaker() const override;
    void OnContinued() override;

    double startTime = 0;
    bool hideOnStop = true;
};
