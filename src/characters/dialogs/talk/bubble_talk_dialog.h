#pragma once
#include "characters/dialogs/script_dialog.h"

class BubbleWidget;

// Shows one line in a bubble above a character's head. Ends when the bubble disappears or the player selects the NPC.
class BubbleTalkDialog final : public ScriptDialog {
public:
    BubbleTalkDialog(Origin origin, Ref<BehaviorTree::Node> bubbleTalk, Ptr<PhysicalObject> speaker);
    void OnUpdate() override;
    void OnStop() override;

private:
    void OnFinished(Ref<BehaviorTree::Node> pendingNode) override;
    bool IsSpeakerSelected() const;
    void Say(const std::string& line, float timeout);

    const Ptr<PhysicalObject> speaker; // null: nothing is said
    Ptr<BubbleWidget> bubble;
};
