#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"

enum class PondAlertMessageType { None, Idle, Wait, Pull, Release, CutCoil };

// Tells the player at the pond what to do in a contest, and has the button that fishes by itself for tickets.
// It goes when it is switched off.
class FloatingPondMessage final : public Component {
public:
    static constexpr char Id[] = "Floating Pond Message";

    // Both do nothing while that type is the current one.
    void Play(PondAlertMessageType type, const std::string& stringID);
    void Hide(PondAlertMessageType type); // only the text
    PondAlertMessageType GetPondAlertMsgType() const { return msgType; }

    void ShowAutoButton(bool isShow) { autoButton->SetActive(isShow); }
    bool isShowAuto() const { return autoButton->ActiveSelf(); }
    bool IsAutoMode() const { return isAutoMode; }
    void UpdatePondFishingAuto(bool forced); // shows the tickets: unless forced, only when their number has changed
    void AutoPondFishing();                  // one cast, after a walk to the water; without tickets, their shop
    void AwaitCast();                        // by the player's tap on the pond, or on the button
    void OnClickAutoFishing();

    void Start() override;
    void Update() override;
    void OnDisable() override;

private:
    void LeaveAutoMode();
    void GoToBank();
    static void CastAutomatically(Ptr<FloatingPondMessage> me, Vec3 spot);

    Child<SceneObject> content{"Child"};
    Child<TextLabel> messageLabel{"Child/Message"}, countLabel{"Child/R/ButtonAuto/Label"};
    Child<SceneObject> autoButton{"Child/R/ButtonAuto"};
    Child<SpriteView> spinner{"Child/R/ButtonAuto/Rotate"};
    Child<RotationTween> spin{"Child/R/ButtonAuto/Rotate"};
    PondAlertMessageType msgType = PondAlertMessageType::None;
    bool isAutoMode = false;
    int lastCast = 0;     // the number of the last one for a ticket
    int ticketCount = -1; // as last shown; -1: never
};
