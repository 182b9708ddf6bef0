// Removes redundant triangles and vertices, because without a graphics card each of them costs time on the main thread.
// These functions change the triangles of the first sub-mesh; Mesh::Combine then omits unused vertices.
#pragma once
#include "engine/render/meshes/mesh.h"

namespace MeshTrim {
// Removes the triangles inside `solid`, which must be convex. Its underside may be missing: `foot` is a point there,
// and `up` points from it into the solid.
void DropTrianglesInside(Mesh& mesh, const Mesh& solid, Vec3 foot, Vec3 up);
void DropNarrowTriangles(Mesh& mesh, float width);
void MergeVertices(Mesh& mesh); // merges vertices with the same position and normal, even if their uv differ
}
