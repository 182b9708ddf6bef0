// The dialogs that show their lines and choices in the DialogWidget.
#pragma once
#include "characters/dialogs/script_dialog.h"

namespace Zavivuvev {
class ChooseNode;
struct DialogNode;
}
class DialogWidget;

// It begins at the first Seq without an ID of its Dialog, if there is one.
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
    Ptr<DialogWidget> Window() const; // null once somebody else has closed it

    const Ref<Zavivuvev::DialogNode> dialogNode;
    int32_t speakerRefID = 0; // of the NPC who speaks; 0: whose talk it is

private:
    void OnSuspended(Ref<BehaviorTree::Node> node) final;
    void OnFinished(Ref<BehaviorTree::Node> pendingNode) final;
    void Offer(const Zavivuvev::ChooseNode& choice);
    bool IsDisabled(const std::string& disableIf, const Zavivuvev::ChooseNode& choice) const;
    void ContinueAfterChoose(int index);
    void ContinueOrQuit(const std::string& refID);
};

// A talk that has the player's whole attention: the UI is in its dialog state meanwhile.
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

// A word from the system talker, over whatever the player does. It may go by itself, or leave the window to the player.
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
