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

// Where the dragons land that carry the boats' goods: one for each row of the table Boat, by its number less 1, with a paper
// that moves while something can be loaded. It is broken until the owner's level allows such orders.
class DeliveryPot final : public WatchfulProp {
public:
    Ptr<SceneObject> broken, unbroken;
    std::vector<Ptr<ClipPlayer>> papers;
    std::vector<Ptr<DeliveryDragon>> dragons;

    // Something has happened to a boat. While the player is indoors it is kept, and seen when he comes out.
    void SetDragonAdded() { Tell(DeliveryPotDirtyReason::DragonAdd); }
    void SetDragonLeave(int32_t /*boatRef*/) { Tell(DeliveryPotDirtyReason::DragonLeave); }
    void SetDragonCall(int32_t /*boatRef*/) { Tell(DeliveryPotDirtyReason::DragonCall); }

    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
    void Tell(DeliveryPotDirtyReason reason);
    void CleanDirtyState();
    void UpdateDragon(int boatRef, DeliveryDragon& dragon) const;
    static bool IsClosed();
    static void TryToAddFirstBoat();

    DeliveryPotDirtyReason dirtyReason = DeliveryPotDirtyReason::None;
};
