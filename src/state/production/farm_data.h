#pragma once
#include "protocol/names.h"
#include "state/town/town_place.h"

// A farm plot and its crop, as last reported by the server.
class FarmData final : public Obj, public TownPlace {
public:
    FarmData();

    int64_t FarmID = 0;
    Ref<Blueprint::Farm> FarmRef;
    Ref<Blueprint::Crop> CropRef;     // null: nothing is planted
    DateTime GrowAt;                  // when the crop is ripe
    Ref<Orvo::AvatarBaseInfo> Helper; // who has watered the crop; IsInvalid(): nobody

    void Set(int64_t farmID, int32_t farmRefID, int32_t townRef);
    void SetCrop(int32_t cropRefID, DateTime growAt);
    void SetHelper(Ref<Orvo::AvatarBaseInfo> helper); // null: nobody

    int64_t HelperId() const; // 0: nobody
    bool HasCrop() const { return bool(CropRef); }
    bool CanHarvest() const; // the growing time is over; doesn't check whether there is a crop
};
