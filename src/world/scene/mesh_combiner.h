#pragma once
#include "engine/object/component.h"

class MeshFilter;

// Draws the small meshes of its child objects as a single one, with one part per material. Materials with the same name
// count as one. Only meshes that existed at Awake are included. Call Release before changing any of them.
class MeshCombiner final : public Component {
public:
    void Awake() override;
    void Combine(); // combines the active meshes, then deactivates all of the originals
    void Release(); // activates all of the originals, including those that were inactive before Combine

private:
    std::vector<Ptr<MeshFilter>> meshFilters;
    bool combined = false;
};
