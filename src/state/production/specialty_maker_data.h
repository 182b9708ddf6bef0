#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "state/town/town_place.h"

// A machine in the field that makes a specialty over time. Another player can help.
class SpecialtyMakerData final : public LockableBase, public TownPlace {
public:
    SpecialtyMakerData();

    int64_t SpecialtyMakerID = 0;
    Ref<Blueprint::Specialty> SpecialtyMakerRef;
    DateTime FinishAt; // DateTime(): nothing is being made
    int32_t ProductRef = 0;
    int16_t ProductCount = 0;
    Ref<Orvo::AvatarBaseInfo> Hander; // who is helping; IsInvalid(): nobody
    Orvo::SpecialtyMakerHanderTargetType HanderTargetType = {};
    bool HanderAccept = false; // the owner has accepted the help

    void Set(int64_t specialtyMakerID, int32_t specialtyMakerRef, int32_t townRefID);
    void SetFinishAt(DateTime finishAt) { FinishAt = finishAt; }
    void SetProductRef(int32_t productRef) { ProductRef = productRef; }
    void SetProductCount(int16_t productCount) { ProductCount = productCount; }
    void SetHander(Ref<Orvo::AvatarBaseInfo> hander); // null: nobody
    void SetHanderTarget(Orvo::SpecialtyMakerHanderTargetType target) { HanderTargetType = target; }
    void SetHanderAccept(bool accept) { HanderAccept = accept; }

    int64_t HanderId() const; // 0: nobody
    bool HasProduct() const;
    bool AllowsHelpFrom(Orvo::AvatarRelation visitor) const; // `visitor`: what the town's owner is to the visitor
};
