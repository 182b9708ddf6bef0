// Chooses the renderers that have to be considered for a frame.
#pragma once
#include <vector>

class Camera;
class Renderer;

// Returns the renderers that the camera may see. Renderers at rest that no camera saw at the end of the last frame are
// left out without being checked again. If one of them jumps into view, such as the shadow of a character that is moved
// elsewhere, it may appear a few frames late (see Rest). If the camera has moved since then, returns all active ones.
std::vector<Renderer*> RenderersInSight(const Camera& camera);
