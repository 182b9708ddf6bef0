#pragma once
#include "engine/object/component.h"
#include "world/grid/grid.h"
#include <map>

class ParticleSystem;

// Shows dust, grass or sand at a character's feet while it walks.
class CharacterFootDust final : public Component {
public:
    void Step(GridAttributes dustType); // the ground's material; None, or one without an effect, ends the last effect
    void ApplyFootDust(GridAttributes dustType, bool enable);

    void Awake() override;

private:
    std::map<GridAttributes, Ptr<ParticleSystem>> emitters;
    GridAttributes lastDustType = GridAttributes::None;
};
