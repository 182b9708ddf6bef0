#pragma once
#include "engine/math/vec2.h"
#include "ui/framework/popups/popup_base_type0.h"

// Shows the names of places in the bird's-eye view of the town.
class MapNamesWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Map Names Widget";
    // If the name of a place is at that point, leaves the bird's-eye view, moves the camera to the place, and returns
    // true. Names don't take touches themselves, so that the player can start dragging the map on a name.
    bool GoToPlaceNamedAt(Vec2 pointOnScreen);

protected:
    void OnUpdateView() override { PlaceVisibleNames(); }
    void OnUpdateState() override { PlaceVisibleNames(); }

private:
    void PlaceVisibleNames();
};

// The name of one place.
class MapName final : public Component {
public:
    std::string place; // name of an object in the map's ground; other maps may not have it

    Ptr<SceneObject> Place() const; // null if the map doesn't have the place, or if there is no map
};
