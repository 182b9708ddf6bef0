// Props that draw a number, and show the same one to all players in the town.
#pragma once
#include "world/effects/trait_prop_fx.h"

// It is shown by the first effect beside it that is free: a touch or a touch sequence, whose conditions find the number
// in $Dice, or a rotor, for which the number is an angle.
class TraitPropFXDice final : public TraitPropFX {
public:
    int rangeMin = 1, rangeMax = 6;      // both included
    std::string simulateAnimEventOnLoad; // a clip whose events show the number of the day when the prop is loaded

    void Play() override;  // rolls, and tells the others
    bool Play(int number); // false: nothing is free to show it
    void Stop() override;  // a rotor goes on
    static void SetDiceNumber(int number);
    void OnLoadPool() override;

private:
    bool TakesTurns() const override { return false; }
    void TellOthers(int number) const;
};

// Spins its target about y, faster and faster, and lets it run out at a given angle. It counts real time.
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
