#pragma once
#include "ui/framework/overlays/place_locator.h"

// Leads to the signpost where dwellers are invited. The tickets that the player gets for them fly to it.
class CallDwellerLocatorWidget final : public PlaceLocator {
public:
    static constexpr char Id[] = "CallDweller Locator Widget";
};
