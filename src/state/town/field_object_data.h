// Small objects that lie or grow in the field of a town. Each occupies one cell.
#pragma once
#include "core/game/instance_id.h"
#include "state/lockable_base.h"
#include "state/town/town_place.h"

// The number is 0 and the state is the default until Set has run. RemoveAt is only stored here;
// nothing in the class acts when that time passes.
class LetterData final : public Obj {
public:
    // A constant of the type, so templates can read it at compile time without an object.
    static constexpr bool IsOutdoor = true;
    int64_t LetterNo = 0;
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    Orvo::LetterState State = {};
    DateTime RemoveAt;

    void Set(int64_t letterNo, int32_t townRefID, Orvo::LetterState state, DateTime removeAt);
    void SetPos(Ref<Orvo::GrPos> pos);
};

class FriendGiftData final : public Obj {
public:
    static constexpr bool IsOutdoor = true;
    int64_t FriendGiftNo = 0;
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    Orvo::FriendGiftState State = {};
    int64_t SenderId = 0;
    DateTime WillRemoveAt;

    void Set(int64_t friendGiftNo, int32_t townRefID, Orvo::FriendGiftState state, int64_t senderId, DateTime removeAt);
    void SetPos(Ref<Orvo::GrPos> pos);
};

// Has no state and no removal time, unlike the letter, the gift and the package, so Set takes only
// numbers.
class PosyData final : public Obj {
public:
    static constexpr bool IsOutdoor = true;
    int64_t PosyID = 0;
    int32_t PosyRefID = 0, TownRefID = 0;
    ::GridPos GridPos;

    void Set(int64_t posyID, int32_t posyRefID, int32_t townRefID);
    void SetPos(Ref<Orvo::GrPos> pos);
};

class PackageData final : public Obj {
public:
    static constexpr bool IsOutdoor = true;
    int64_t PackageID = 0;
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    Orvo::PackageState State = {};
    // Kept apart from State, but Set takes both, so a caller that changes one this way must pass
    // the current value of the other.
    Orvo::PackageItemState ItemState = {};
    DateTime RemoveAt;

    void Set(int64_t packageID, int32_t townRefID, Orvo::PackageState state, Orvo::PackageItemState itemState,
        DateTime removeAt);
    void SetPos(Ref<Orvo::GrPos> pos);
};

class FlowerData final : public Obj, public OneCellFootprint {
public:
    // Not stored in the flower. State() derives it from GrowAt, so changing GrowAt is enough to
    // change the result.
    enum class FlowerSeedState { NotYet, Normal };

    FlowerData(Ref<Orvo::FlowerSlot> slot, int32_t fieldSlotNo);
    FlowerSeedState State() const;

    ::InstanceID InstanceID;
    Ref<Blueprint::Flower> FlowerRef;
    ::GridPos GridPos;
    DateTime GrowAt;
    int32_t FieldSlotNo, FlowerSlotNo; // its slot in the scene; its slot number on the server
};

class TreasureBoxData final : public LockableBase, public OneCellFootprint {
public:
    TreasureBoxData(Ref<Orvo::TreasureBox> box, int32_t slotID);
    // Changes only the state. The ID, the row and the cell stay as the constructor set them.
    void SetState(Orvo::TreasureBoxState state) { TreasureBoxState = state; }

    ::InstanceID InstanceID;
    Ref<Blueprint::TreasureBox> TreasureBoxRef;
    ::GridPos GridPos;
    Orvo::TreasureBoxState TreasureBoxState;
};
