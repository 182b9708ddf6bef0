// What appears by itself on the slots of a town's field. The server says when, the client chooses where.
#pragma once
#include "core/game/instance_id.h"
#include "state/town/town_place.h"

class ShellfishData final : public Obj, public OneCellFootprint {
public:
    enum class ShellfishState { NotYet, Normal };
    static constexpr int32_t NoSlot = -1;

    explicit ShellfishData(Ref<Orvo::Shellfish> shellfish);
    ShellfishState State() const;
    void SetSlot(int32_t slotID); // it moves there, when the scene has that slot

    ::InstanceID InstanceID;
    Ref<Blueprint::Shellfish> ShellfishRef; // the same for all
    int32_t SlotID = NoSlot;
    ::GridPos GridPos;
    DateTime CreatedAt; // from when on it is seen
};

// A wild animal.
class AnimalData final : public Obj {
public:
    enum class AnimalState { NotYet, Normal };
    static constexpr int32_t NoSlot = -1;

    explicit AnimalData(Ref<Orvo::Animal> animal);
    AnimalState State() const; // NotYet also while the town's owner is below its level
    void SetSlot(int32_t slotID) { SlotID = slotID; }

    ::InstanceID InstanceID;
    Ref<Blueprint::Animal> AnimalRef;
    int32_t SlotID = NoSlot;
    ::GridPos GridPos;
    DateTime CreatedAt;
};
