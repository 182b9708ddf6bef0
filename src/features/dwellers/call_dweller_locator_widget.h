#pragma once
#include "ui/framework/overlays/place_locator.h"

// Leads to the signpost where dwellers are invited. New tickets for dwellers fly there.
class CallDwellerLocatorWidget final : public PlaceLocator {
public:
    static constexpr char Id[] = "CallDweller Locator Widget";
};
