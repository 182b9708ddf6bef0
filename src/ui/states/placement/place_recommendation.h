#pragma once
#include "engine/object/scene_object.h"
#include "foundation/math/grid_pos.h"

class RecommendGrid;

// Shows where a tutorial wants an object to be placed: a pulsing rectangle, and an arrow that sinks into the ground
// when the object is there.
class PlaceRecommendation {
public:
    bool IsShown() const { return recommedGrid && recommedArrow; }
    // Shows the rectangle at the arrow's height. Does nothing if one is already shown.
    void Show(GridRect rect, Vec3 arrowPlace);
    // placePos: the object's position. While it is within the rectangle, the arrow sinks into the ground.
    void Follow(Vec2 placePos);
    void Remove();

private:
    void ShowRecommendArrow();
    void HideRecommendArrow();

    Ptr<RecommendGrid> recommedGrid;
    Ptr<SceneObject> recommedArrow;
    int tweenArrowID = 0;
    bool isHideArrow = false;
};
