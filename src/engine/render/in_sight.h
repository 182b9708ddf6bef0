// Which renderers a picture needs to look at.
#pragma once
#include <vector>

class Camera;
class Renderer;

// The renderers that a camera may see, for its picture. Those at rest that no camera saw at the end of the last frame are left
// out without a look at them; so one that jumps from there into sight may come some frames late (see Rest), as the shadow of
// somebody who is put elsewhere does. A camera that has moved since gets all that are on.
std::vector<Renderer*> RenderersInSight(const Camera& camera);
