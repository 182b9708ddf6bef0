#pragma once
#include "engine/object/component.h"
#include "foundation/log/not_built.h"

enum class PondAlertMessageType { None, Idle, Wait, Pull, Release, CutCoil };

// Tells the player at the pond what to do in a contest.
class FloatingPondMessage final : public Component { // TODO its template, its other messages, automatic fishing
public:
    static constexpr char Id[] = "Floating Pond Message";
    void Play(PondAlertMessageType, const std::string& /*stringID*/) { NotBuilt("FloatingPondMessage::Play"); }
};
