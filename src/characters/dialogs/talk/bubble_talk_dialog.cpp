/*
 * Runs the script up to a line to say, shows it above the speaker, and waits for the bubble to go.
 * The script has to finish with a SpeakNode, or else the base class reports an error. Without a
 * speaker, no bubble appears, and the dialog either follows the node's RefID or quits.
 */
#include "characters/dialogs/talk/bubble_talk_dialog.h"
#include "characters/dialogs/dialog_trigger_status.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/players/player_character.h"
#include "core/config/game_config.h"
#include "scripting/dialog/dialog_nodes.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"
#include "world/objects/physical_object.h"

BubbleTalkDialog::BubbleTalkDialog(Origin origin, Ref<BehaviorTree::Node> bubbleTalk, Ptr<PhysicalObject> speaker)
    : ScriptDialog(std::move(origin), std::move(bubbleTalk)), speaker(speaker) {}

void BubbleTalkDialog::OnUpdate() {
    // Tested before the script runs, so that no new bubble appears once the NPC is selected.
    if (IsSpeakerSelected()) return Quit();
    ScriptDialog::OnUpdate();
    // A script that is still running has no bubble yet, so a missing bubble only counts after the
    // script has stopped.
    if (!isRunning && !bubble) Quit();
}

bool BubbleTalkDialog::IsSpeakerSelected() const {
    auto target = UIManager::Instance().GetSelectedTarget();
    auto picked = target ? target->Get<Identity>() : nullptr;
    // Compares with the Talk's own character, even if `speaker` is somebody else.
    return picked && picked->ID().Type == IdentifierType::Npc && origin.talk &&
           picked->refID == origin.talk->identity->refID;
}

void BubbleTalkDialog::OnFinished(Ref<BehaviorTree::Node> pendingNode) {
    auto speak = As<Zavivuvev::SpeakNode>(pendingNode);
    if (!speak) return ScriptDialog::OnFinished(pendingNode);
    // The timeout must be read before ContinueToRefID, which can replace the context and its
    // StartNode.
    auto bubbleTalk = As<Zavivuvev::BubbleTalkNode>(context->StartNode);
    float timeout = bubbleTalk ? bubbleTalk->Timeout : Zavivuvev::BubbleTalkNode::DefaultTimeout;
    auto speakAndWait = As<Zavivuvev::SpeakAndWaitNode>(speak);
    bool goesOn = speakAndWait && ContinueToRefID(speakAndWait->RefID);
    if (speaker)
        Say(speak->Text, timeout);
    else if (!goesOn)
        Quit();
}

void BubbleTalkDialog::Say(const std::string& line, float timeout) {
    bubble = WidgetManager::Instance().SayBubble(speaker->object, TextOfLine(line), Pivot::Bottom, /*offset=*/{},
        timeout, GameConfig::Dialog->BubbleTalkTintColor);
    // Only other characters make remarks; the player's bubbles answer taps.
    bubble->isRemark = !As<PlayerCharacter>(speaker);
    // From here on, OnUpdate only waits for the bubble or a selection.
    isRunning = false;
}

void BubbleTalkDialog::OnStop() {
    if (origin.talk) origin.talk->LastTalkTime = Time::now;
    // If the dialog stops early, its bubble must not stay behind.
    if (bubble) WidgetManager::Instance().Destroy(bubble->object);
}
