#pragma once
#include "foundation/flags.h"
#include "world/landmarks/watchful_prop.h"

class ClipPlayer;
class DeliveryDragon;

enum class DeliveryPotDirtyReason {
    None = 0,
    SceneChanged = 1,
    LevelUp = 2,
    DragonAdd = 4,
    DragonLeave = 8,
    DragonCall = 16
};
FLAG_OPERATORS(DeliveryPotDirtyReason)

// The landing place of the dragons that carry the boats' goods. Each row of the Boat table has a dragon and a paper
// here, at index id - 1. The paper moves while the boat can be loaded. The pot is broken until the owner's level allows
// boats.
class DeliveryPot final : public WatchfulProp {
public:
    Ptr<SceneObject> broken, unbroken;
    std::vector<Ptr<ClipPlayer>> papers;
    std::vector<Ptr<DeliveryDragon>> dragons;

    // These functions update the pot after something has happened to a boat. While the player is indoors, the update is
    // postponed.
    void SetDragonAdded() { UpdateBecauseOf(DeliveryPotDirtyReason::DragonAdd); }
    void SetDragonLeave(int32_t /*boatRef*/) { UpdateBecauseOf(DeliveryPotDirtyReason::DragonLeave); }
    void SetDragonCall(int32_t /*boatRef*/) { UpdateBecauseOf(DeliveryPotDirtyReason::DragonCall); }

    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
    void UpdateBecauseOf(DeliveryPotDirtyReason reason);
    void CleanDirtyState();
    void UpdateDragon(int boatRef, DeliveryDragon& dragon) const;
    static bool IsBroken();
    static void TryToAddFirstBoat();

    DeliveryPotDirtyReason dirtyReason = DeliveryPotDirtyReason::None;
};
