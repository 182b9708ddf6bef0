// Parts of props and buildings that move on their own. Most of them stop while no camera sees them.
#pragma once
#include "engine/animation/sight_watch.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"

// A clock that moves its hands once a second, about their z axes. Any hand can be null.
class Clock final : public Component {
public:
    Ptr<SceneObject> hourHand, minuteHand, secondHand;
    bool townClock = false; // true: shows the town's time if it is known, otherwise that of the device

    void Start() override { ShowTime(); }
    void Update() override;

private:
    void ShowTime() const;
    float timer = 0; // seconds since the last tick
};

// Turns back and forth about its z axis.
class Propeller final : public Component {
public:
    void Update() override;

private:
    SightWatch sight;
};

// Makes the renderer on its object pulse between two colours.
class HotAirBalloonCoin final : public Component {
public:
    Color from, to;
    void Update() override;

private:
    SightWatch sight;
};

// A flag or a vane. One of its sides points downwind.
class TraitWindBlowable final : public Component {
public:
    NESTED_ENUM(Direction, Forward, Backward, Right, Left)
    Direction alignDirection = Direction::Forward;

    void Update() override;

private:
    SightWatch sight;
};
