#pragma once
#include "ui/states/placement/catalogue_state.h"

// The player looks through what can be put into the town.
class UIStatePlaceOutdoorReady final : public CatalogueState {
public:
    UIStatePlaceOutdoorReady()
        : CatalogueState(UIState::PlaceOutdoorReady, "PropSelect Widget", "Tooltip Point Lack") {}
};
