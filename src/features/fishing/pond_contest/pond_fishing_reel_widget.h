#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The wheel of the pond's rod. Held, it pulls the line; let go, it gives line. It rests, pale, until a fish has bitten.
class PondFishingReelWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing Reel Widget";
    NESTED_ENUM(ReelState, Undefined, Pull, Release) // Undefined: it has not been touched since the fish came

    ReelState GetReelState() const { return state; }
    void HideReel();    // for who fishes by ticket: the wheel is then turned for him, with the two below
    void EndWithCast(); // when he hasn't pulled for a second: until then he means no other thing
    void OnPressWheel();
    void OnReleaseWheel();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnEndShrink() override { StopBouncing(); }

private:
    bool IsHeld() const;
    bool TurnTo(ReelState next); // false: the rod doesn't take it, or the wheel turns that way already
    void SetKnobSprite(bool on);
    void Spin();
    void WakeUp();
    void StopBouncing();
    float& Alpha(); // of all of it

    Child<SceneObject> baseWheel{"Child/Base"}, wheel{"Child/Wheel"}, highlight{"Child/Wheel/Sprite"};
    Child<SceneObject> knobOn{"Child/Base/Knob/On"}, knobOff{"Child/Base/Knob/Off"};
    ReelState state = ReelState::Undefined;
    bool hasCastEnded = false;
    float rotateTime = 0; // since the last press
    int bounceTweenID = 0;
};
