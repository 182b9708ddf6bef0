#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

// A machine in the field that makes a specialty over time. Another player can lend a hand.
class SpecialtyMakerData final : public LockableBase {
public:
    SpecialtyMakerData();

    int64_t SpecialtyMakerID = 0;
    Ref<Blueprint::Specialty> SpecialtyMakerRef;
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};
    DateTime FinishAt; // the first of all times: nothing is being made
    int32_t ProductRef = 0;
    int16_t ProductCount = 0;
    Ref<Orvo::AvatarBaseInfo> Hander; // the invalid one: nobody
    Orvo::SpecialtyMakerHanderTargetType HanderTargetType = {};
    bool HanderAccept = false; // by the owner

    void Set(int64_t specialtyMakerID, int32_t specialtyMakerRef, int32_t townRefID);
    void SetPos(Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
    void SetTownRefID(int32_t townRefID) { TownRefID = townRefID; }
    void SetFinishAt(DateTime finishAt) { FinishAt = finishAt; }
    void SetProductRef(int32_t productRef) { ProductRef = productRef; }
    void SetProductCount(int16_t productCount) { ProductCount = productCount; }
    void SetHander(Ref<Orvo::AvatarBaseInfo> hander); // none: nobody
    void SetHanderTarget(Orvo::SpecialtyMakerHanderTargetType target) { HanderTargetType = target; }
    void SetHanderAccept(bool accept) { HanderAccept = accept; }

    int64_t HanderId() const; // 0: nobody
    bool HasProduct() const;
};
