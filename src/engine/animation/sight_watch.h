#pragma once
#include "engine/object/scene_object.h"

class Renderer;

// Lets what only moves for the eye rest while no camera sees it:   if (!sight.Sees(*object)) return;
class SightWatch {
public:
    // Whether a renderer at or below the object was visible in the last frame; true when there is none. They are looked
    // up once, so always ask about the same object.
    bool Sees(const SceneObject& object);

private:
    std::vector<Ptr<Renderer>> renderers;
    bool lookedUp = false;
};
