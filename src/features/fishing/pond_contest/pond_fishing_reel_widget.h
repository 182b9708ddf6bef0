#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The reel of the pond's rod. While pressed, it pulls the line in; when released, it lets line out. Until a fish has
// bitten, it is pale and has no effect.
class PondFishingReelWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing Reel Widget";
    NESTED_ENUM(ReelState, Undefined, Pull, Release) // Undefined: not touched since the fish bit

    ReelState GetReelState() const { return state; }
    // Hides the reel for automatic fishing, in which the game itself calls OnPressWheel and OnReleaseWheel.
    void HideReel();
    void HideAfterCast(); // hides after a second without a press, so that late taps don't hit something behind it
    void OnPressWheel();
    void OnReleaseWheel();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnEndShrink() override { StopBouncing(); }

private:
    bool IsHeld() const;
    bool StartPulling();         // returns what TurnTo returns
    bool TurnTo(ReelState next); // false: no fish is on the hook, or the reel is already turning this way
    void SetKnobSprite(bool on);
    void Spin();
    void PlayBiteEffect();
    void StopBouncing();
    float& Alpha(); // the alpha of the whole widget

    Child<SceneObject> baseWheel{"Child/Base"}, wheel{"Child/Wheel"}, highlight{"Child/Wheel/Sprite"};
    Child<SceneObject> knobOn{"Child/Base/Knob/On"}, knobOff{"Child/Base/Knob/Off"};
    ReelState state = ReelState::Undefined;
    bool hasCastEnded = false;
    float rotateTime = 0; // seconds since the last press
    int bounceTweenID = 0;
};
