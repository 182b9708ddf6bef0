// Simple meshes of size 1 that stand on the ground around 0, 0.
#pragma once
#include "engine/render/meshes/mesh.h"

namespace Shapes {
// top: how wide it is there, as a part of its foot; closed: also below, where nobody looks as long as it stands upright
Ref<Mesh> Box(float top = 1, bool closed = false);
Ref<Mesh> Column(int sides, float top = 1, bool closed = false);
Ref<Mesh> Roof(); // its ridge runs along x
Ref<Mesh> Ball(int sides);
// A part of the Ball's surface that shows a part of a picture. span: degrees from its middle at +z, as its viewer sees them:
// left, right, bottom, top. uv: those of the picture's lower left corner, then of its upper right one.
Ref<Mesh> Patch(Vec4 span, Vec4 uv, int cells);
Ref<Mesh> Plane(int cells = 1); // looks up; each cell shows the whole picture
Ref<Mesh> Disc(int sides);      // flat; its middle is the first vertex
// On the ground, of a thing with these corners: full to the foot of it, then soft, which is the last half of the vertices.
// The painter lets it fall: normals lead outwards, and uv.x is how far it reaches for each unit that it falls.
Ref<Mesh> Shadow(const std::vector<Vec3>& corners);
const Mesh& Dot();  // upright, soft towards its edge; this one and the next are the same for all
const Mesh& Card(); // upright, looks towards -z
}
