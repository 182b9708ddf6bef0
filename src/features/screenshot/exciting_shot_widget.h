#pragma once
#include "ui/framework/popups/popup_base_type1.h"

NAMED_ENUM(ExcitingShotType, None = -1, PondFishing, HouseUpgrade, GranaryUpgrade, BarnUpgrade)

// A poster of a proud moment, which the player can share as a picture. It is opened as a GUI view.
class ExcitingShotWidget final : public PopupBaseType1 { // TODO the poster
public:
    static constexpr char Id[] = "Exciting Shot Widget";
    ExcitingShotType excitingType = ExcitingShotType::None;
    int upgradeSize = 0; // of the barn or the silo: its new capacity
};
