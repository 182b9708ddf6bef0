// Parts of props and buildings that move by themselves. They rest while nobody sees them.
#pragma once
#include "engine/animation/sight_watch.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"

// Its hands turn about their z, once a second. Each may be missing.
class Clock final : public Component {
public:
    Ptr<SceneObject> hourHand, minuteHand, secondHand;
    bool townClock = false; // it shows the town's time, not the device's

    void Start() override { ShowTime(); }
    void Update() override;

private:
    void ShowTime() const;
    float timer = 0; // since the last tick
};

// Turns to and fro about its z.
class Propeller final : public Component {
public:
    void Update() override;

private:
    SightWatch sight;
};

// The renderer beside it pulses between two colours.
class HotAirBalloonCoin final : public Component {
public:
    Color from, to;
    void Update() override;

private:
    SightWatch sight;
};

// A flag or a vane: one of its sides points where the wind blows.
class TraitWindBlowable final : public Component {
public:
    NESTED_ENUM(Direction, Forward, Backward, Right, Left)
    Direction alignDirection = Direction::Forward;

    void Update() override;

private:
    SightWatch sight;
};
