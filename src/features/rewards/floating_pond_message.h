#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"

enum class PondAlertMessageType { None, Idle, Wait, Pull, Release, CutCoil };

// Tells the player at the pond what to do in a fishing contest. Its button starts automatic fishing, which costs
// tickets. The message is destroyed when it is disabled.
class FloatingPondMessage final : public Component {
public:
    static constexpr char Id[] = "Floating Pond Message";

    // Play and Hide do nothing if `type` is already the current one.
    void Play(PondAlertMessageType type, const std::string& stringID);
    void Hide(PondAlertMessageType type); // removes the text, but not the button
    PondAlertMessageType GetPondAlertMsgType() const { return msgType; }

    void ShowAutoButton(bool isShow) { autoButton->SetActive(isShow); }
    bool isShowAuto() const { return autoButton->ActiveSelf(); }
    bool IsAutoMode() const { return isAutoMode; }
    void UpdatePondFishingAuto(bool forced); // updates the button; unless `forced`, only if the ticket count changed
    void AutoPondFishing();                  // goes to the water and casts once; without tickets, opens the ticket shop
    void AskForManualCast();                 // asks the player to tap the pond and ends auto mode
    void OnClickAutoFishing();

    void Start() override;
    void Update() override;
    void OnDisable() override;

private:
    void LeaveAutoMode();
    void WalkToPondAndCast();
    static void CastAutomatically(Ptr<FloatingPondMessage> me, Vec3 spot);

    Child<SceneObject> content{"Child"};
    Child<TextLabel> messageLabel{"Child/Message"}, countLabel{"Child/R/ButtonAuto/Label"};
    Child<SceneObject> autoButton{"Child/R/ButtonAuto"};
    Child<SpriteView> spinner{"Child/R/ButtonAuto/Rotate"};
    Child<RotationTween> spin{"Child/R/ButtonAuto/Rotate"};
    PondAlertMessageType msgType = PondAlertMessageType::None;
    bool isAutoMode = false;
    int lastCast = 0;     // number of the last automatic cast
    int ticketCount = -1; // the number on screen; -1: none yet
};
