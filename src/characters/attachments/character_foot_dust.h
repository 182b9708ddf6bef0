#pragma once
#include "engine/object/component.h"
#include "world/grid/grid.h"
#include <map>

class ParticleSystem;

// Dust, blades of grass or sand at the feet of who walks on them.
class CharacterFootDust final : public Component {
public:
    void Step(GridAttributes dustType); // the material below; None, and those that raise nothing, end it
    void ApplyFootDust(GridAttributes dustType, bool enable);

    void Awake() override;

private:
    std::map<GridAttributes, Ptr<ParticleSystem>> emitters;
    GridAttributes lastDustType = GridAttributes::None;
};
