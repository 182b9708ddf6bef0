#pragma once
#include "engine/math/vec2.h"
#include "ui/framework/popups/popup_base_type0.h"

// The names of places, while the town is seen from above.
class MapNamesWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Map Names Widget";
    // Ends the view at the place whose name lies there. False: none does. Names take no touches themselves, so that a drag
    // of the map may begin on one.
    bool GoToPlaceNamedAt(Vec2 pointOnScreen);

protected:
    void OnUpdateView() override { FollowPlaces(); }
    void OnUpdateState() override { FollowPlaces(); }

private:
    void FollowPlaces();
};

// One of them.
class MapName final : public Component {
public:
    std::string place; // the object of the map's ground that it names; another map may lack it

    Ptr<SceneObject> Place() const; // null when the map lacks it, and in a sample
};
