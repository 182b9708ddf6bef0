#pragma once
#include "engine/ui/element.h"
#include "ui/framework/overlays/place_locator.h"

// A marker that leads the player to their house, and shows its icon. New furniture flies to the marker.
class HouseLocatorWidget final : public PlaceLocator {
public:
    static constexpr char Id[] = "House Locator Widget";

protected:
    void OnUpdateView() override;

private:
    Child<TextureView> icon{"Child/Button/Icon"};
};
