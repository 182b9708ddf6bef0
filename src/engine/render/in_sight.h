// Chooses the renderers that have to be considered for a frame.
#pragma once
#include <vector>

class Camera;
class Renderer;

// Returns the renderers that the camera may see. Leaves out those at rest (see Rest) that no camera saw at the end of
// the last frame. If one of them is suddenly moved into view, it may therefore appear a few frames late. If the camera
// has moved since the last frame, returns all active renderers.
std::vector<Renderer*> RenderersInSight(const Camera& camera);
