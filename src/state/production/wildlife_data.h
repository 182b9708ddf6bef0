// Things that appear on their own in the slots of a town's field. The server decides when, and the client decides
// where.
#pragma once
#include "core/game/instance_id.h"
#include "state/town/town_place.h"

class ShellfishData final : public Obj, public OneCellFootprint {
public:
    enum class ShellfishState { NotYet, Normal };
    static constexpr int32_t NoSlot = -1;

    explicit ShellfishData(Ref<Orvo::Shellfish> shellfish);
    ShellfishState State() const;
    void SetSlot(int32_t slotID); // also moves the shellfish there, if the scene has the slot

    ::InstanceID InstanceID;
    Ref<Blueprint::Shellfish> ShellfishRef; // the same row for all shellfish
    int32_t SlotID = NoSlot;
    ::GridPos GridPos;
    DateTime CreatedAt; // when it appears
};

// A wild animal.
class AnimalData final : public Obj {
public:
    enum class AnimalState { NotYet, Normal };
    static constexpr int32_t NoSlot = -1;

    explicit AnimalData(Ref<Orvo::Animal> animal);
    AnimalState State() const; // NotYet until it appears, and while the town's owner is below its level
    void SetSlot(int32_t slotID) { SlotID = slotID; }

    ::InstanceID InstanceID;
    Ref<Blueprint::Animal> AnimalRef;
    int32_t SlotID = NoSlot;
    ::GridPos GridPos;
    DateTime CreatedAt;
};
