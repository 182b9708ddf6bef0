#pragma once
#include "ui/framework/widget_base.h"

// The gems that the player has hit in the lemur game.
class LemurGameMyScoreWidget final : public WidgetBase { // TODO the counters
public:
    static constexpr char Id[] = "LemurGame MyScore Widget";
    Vec3 GetEffectTargetPosition(int /*gemRefID*/) const { return object->WorldPosition(); }
};
