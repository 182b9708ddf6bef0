// Ways to spare triangles and vertices: without a graphics card each of them costs the main thread's time.
// They change the triangles of the first sub-mesh. Mesh::Combine then leaves out the vertices that are no longer used.
#pragma once
#include "engine/render/meshes/mesh.h"

namespace MeshTrim {
// `solid` is convex. It needs no triangles at its foot, through which `up` leads into it.
void DropWithin(Mesh& mesh, const Mesh& solid, Vec3 foot, Vec3 up);
void DropNarrowerThan(Mesh& mesh, float width);
void CloseSeams(Mesh& mesh); // vertices that differ only in their place on the picture become one
}
