// Simple meshes of size 1 that stand on the ground, centred at 0, 0.
#pragma once
#include "engine/render/meshes/mesh.h"

namespace Shapes {
// top: the width of the top relative to the base. closed: adds the underside, which isn't visible on upright shapes.
Ref<Mesh> Box(float top = 1, bool closed = false);
Ref<Mesh> Column(int sides, float top = 1, bool closed = false);
Ref<Mesh> Roof(); // the ridge runs along x
Ref<Mesh> Ball(int sides);
// A part of the Ball's surface that shows a part of a texture. span: the left, right, bottom and top edges, in degrees
// from the middle at +z, as the viewer sees them. uv: the lower left and the upper right corner of the part in the
// texture.
Ref<Mesh> Patch(Vec4 span, Vec4 uv, int cells);
Ref<Mesh> Plane(int cells = 1); // faces up; each cell shows the whole texture
Ref<Mesh> Disc(int sides);      // flat; its middle is the first vertex
// The shadow on the ground of an object with these corners. The first half of the vertices is the object's outline as
// seen from above, the second half is the outer edge, towards which the shadow fades. The painter moves the vertices
// with the sun: their normals point outwards, and uv.x is how far they move per unit of the Atmosphere's shadowFall.
Ref<Mesh> Shadow(const std::vector<Vec3>& corners);
const Mesh& Dot();  // upright, fades towards its edge; Dot and Card are shared by all callers
const Mesh& Card(); // upright, faces -z
}
