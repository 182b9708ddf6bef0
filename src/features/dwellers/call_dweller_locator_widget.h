#pragma once
#include "ui/framework/overlays/place_locator.h"

// A marker that leads the player to the signpost where dwellers are invited. New dweller tickets fly to it.
class CallDwellerLocatorWidget final : public PlaceLocator {
public:
    static constexpr char Id[] = "CallDweller Locator Widget";
};
