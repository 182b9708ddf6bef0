#pragma once
#include "engine/object/component.h"
#include "world/grid/grid.h"
#include <map>

class ParticleSystem;

// Shows dust, grass or sand at a character's feet while it walks.
class CharacterFootDust final : public Component {
public:
    // Shows the effect for the ground's material. If the material has no effect, ends the previous one.
    void Step(GridAttributes dustType);
    void ApplyFootDust(GridAttributes dustType, bool enable);

    void Awake() override;

private:
    std::map<GridAttributes, Ptr<ParticleSystem>> emitters;
    GridAttributes lastDustType = GridAttributes::None;
};
