#pragma once
#include "characters/dialogs/script_dialog.h"

class BubbleWidget;

// Somebody says one line in a bubble over their head. It ends with the bubble, or when the player picks that NPC.
class BubbleTalkDialog final : public ScriptDialog {
public:
    BubbleTalkDialog(Origin origin, Ref<BehaviorTree::Node> bubbleTalk, Ptr<PhysicalObject> speaker);
    void OnUpdate() override;
    void OnStop() override;

private:
    void OnFinished(Ref<BehaviorTree::Node> pendingNode) override;
    bool IsSpeakerPicked() const;
    void Say(const std::string& line, float timeout);

    const Ptr<PhysicalObject> speaker; // may be none: then nothing is said
    Ptr<BubbleWidget> bubble;
};
