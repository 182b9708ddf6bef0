#pragma once
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"
#include <string>

class TraitPropFX;

// Lets only one of the prop effects with the same coordKey play at a time. While the player is outdoors, a random
// effect is started every ten seconds for each key that is free.
class PropFXManager final : public ManagerBase<PropFXManager>, public IUpdatable {
public:
    void JoinCoordination(Ptr<TraitPropFX> effect); // lets the manager start the effect, which must have a coordKey
    void UnjoinCoordination(Ptr<TraitPropFX> effect);
    void SetActive(Ptr<TraitPropFX> effect);   // reserves the effect's key
    void SetInactive(Ptr<TraitPropFX> effect); // frees the effect's key

    void Pause(); // stops the running effects
    void Resume() { paused = false; }

    void Start() override { paused = false; }
    void Update() override;
    void UnloadTown(bool /*switchTown*/) override { groups.clear(); }

private:
    struct Group {
        std::vector<Ptr<TraitPropFX>> candidates, actives;
    };
    std::vector<Ptr<TraitPropFX>> PickNextEffects();

    OrderedMap<std::string, Group> groups; // keyed by coordKey
    bool paused = false;
    double checkAt = 0; // when the manager last looked for effects to start, in real time
};
