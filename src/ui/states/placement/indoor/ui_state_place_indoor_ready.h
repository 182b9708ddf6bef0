#pragma once
#include "ui/states/placement/catalogue_state.h"

// The player looks through the furniture in storage.
class UIStatePlaceIndoorReady final : public CatalogueState {
public:
    UIStatePlaceIndoorReady()
        : CatalogueState(UIState::PlaceIndoorReadey, "Place Indoor Widget", "Tooltip Interior Lack") {}
};
