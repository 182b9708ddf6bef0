#pragma once
#include "engine/object/component.h"

// The bird that lands on a thing where there is something to do.
class CueBirdNest final : public Component { // TODO the bird; this only remembers its place
public:
    void AppearBird(Ptr<SceneObject> nestPoint) { place = nestPoint; }
    void DisappearBird() { place = nullptr; }
    bool HasBird() const { return bool(place); }

private:
    Ptr<SceneObject> place;
};
