#pragma once
#include "engine/object/scene_object.h"

class Renderer;

// Lets components skip movements that nobody sees:   if (!sight.WasVisible(*object)) return;
class SightWatch {
public:
    // Returns whether a renderer of the object or its children was visible in the last frame, or true if they have
    // none. The renderers are only looked up once, so always pass the same object.
    bool WasVisible(const SceneObject& object);

private:
    std::vector<Ptr<Renderer>> renderers;
    bool lookedUp = false;
};
