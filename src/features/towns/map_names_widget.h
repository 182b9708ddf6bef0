#pragma once
#include "engine/math/vec2.h"
#include "ui/framework/popups/popup_base_type0.h"

// Shows the names of places in the bird's-eye view of the town.
class MapNamesWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Map Names Widget";
    // If there is a place's name at that point, leaves the bird's-eye view at that place and returns true. Names don't
    // take touches themselves, so that a drag of the map can begin on one.
    bool GoToPlaceNamedAt(Vec2 pointOnScreen);

protected:
    void OnUpdateView() override { UpdateNames(); }
    void OnUpdateState() override { UpdateNames(); }

private:
    void UpdateNames();
};

// The name of one place.
class MapName final : public Component {
public:
    std::string place; // name of an object in the map's ground; other maps may not have it

    Ptr<SceneObject> Place() const; // null if the map doesn't have it, and in a sample
};
