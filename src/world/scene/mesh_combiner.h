#pragma once
#include "engine/object/component.h"

class MeshFilter;

// Draws the many small meshes below it as one, with a part for each material; materials of one name count as one.
// Its pieces are those that were there when it woke. Release it before a piece is changed.
class MeshCombiner final : public Component {
public:
    void Awake() override;
    void Combine(); // takes the pieces that are on, and switches all off
    void Release(); // switches all on again

private:
    std::vector<Ptr<MeshFilter>> meshFilters;
    bool combined = false;
};
