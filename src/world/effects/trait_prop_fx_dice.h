// Props that roll a random number, and show the same one to all players in the town.
#pragma once
#include "world/effects/trait_prop_fx.h"

// Rolls a number and shows it with the first effect on the same object that isn't playing: a touch effect, whose
// conditions can read the number as $Dice, or a rotor, which turns to that angle.
class TraitPropFXDice final : public TraitPropFX {
public:
    int rangeMin = 1, rangeMax = 6;      // both inclusive
    std::string simulateAnimEventOnLoad; // a clip; its events show the first number, which depends on the day

    void Play() override;  // rolls a number and sends it to the other players
    bool Play(int number); // shows the number; false: no effect is free to do so
    void Stop() override;  // doesn't stop a rotor
    static void SetDiceNumber(int number);
    void OnLoadPool() override;

private:
    bool IsCoordinated() const override { return false; }
    void SendNumberToOthers(int number) const;
};

// Spins its target about the y axis, faster and faster, then slows it down to stop at a given angle. Uses real time.
class TraitPropFXRotor final : public Component {
public:
    Ptr<SceneObject> target;
    float velocityLimit = 3000, accel = 1200, decel = -250; // degrees and seconds
    float accelTime = 3;
    float finalAngle = 0;

    void Play(int angle);
    bool IsPlaying() const { return bool(spinning); }
    void OnEnable() override { TurnTo(finalAngle); }

private:
    Routine Spin();
    void TurnTo(float yaw) const;
    Ptr<Running> spinning;
};
