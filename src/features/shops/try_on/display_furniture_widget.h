#pragma once
#include "ui/framework/popups/popup_base_type1.h"

class ShopDisplay;

// Sells a piece of furniture that a shop displays. UIStateDisplayFurniture shows it.
class DisplayFurnitureWidget final : public PopupBaseType1 { // TODO its name, its price, and buying it
public:
    static constexpr char Id[] = "DisplayFurniture Widget";
    Ptr<ShopDisplay> furnitureDP;
};
