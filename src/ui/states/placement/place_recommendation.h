#pragma once
#include "engine/object/scene_object.h"
#include "foundation/math/grid_pos.h"

class RecommendGrid;

// Where a tutorial wants a thing to be put: a pulsing rectangle, and an arrow that gives way to the thing.
class PlaceRecommendation {
public:
    bool IsShown() const { return recommedGrid && recommedArrow; }
    void Show(GridRect rect, Vec3 arrowPlace); // the rectangle lies at the arrow's height. One that is shown stays
    void Follow(Vec2 placePos);                // of the thing: the arrow sinks while that is within the rectangle
    void Remove();

private:
    void ShowRecommendArrow();
    void HideRecommendArrow();

    Ptr<RecommendGrid> recommedGrid;
    Ptr<SceneObject> recommedArrow;
    int tweenArrowID = 0;
    bool isHideArrow = false;
};
