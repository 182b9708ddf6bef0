// Chooses the renderers that have to be considered for a frame.
#pragma once
#include <vector>

class Camera;
class Renderer;

// Returns the renderers that the camera may see. Leaves out those at rest (see Rest) that no camera saw when
// UpdateVisibility was last called. If one of them is suddenly moved into view, it may therefore appear a few frames
// late. If the camera has moved since that call, returns all active renderers.
std::vector<Renderer*> RenderersInSight(const Camera& camera);
