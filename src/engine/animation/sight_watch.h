#pragma once
#include "engine/object/scene_object.h"

class Renderer;

// Lets components skip movements that nobody sees:   if (!sight.Sees(*object)) return;
class SightWatch {
public:
    // Returns whether a renderer at or below the object was visible in the last frame, or true if there is none. The
    // renderers are only looked up once, so always pass the same object.
    bool Sees(const SceneObject& object);

private:
    std::vector<Ptr<Renderer>> renderers;
    bool lookedUp = false;
};
