#pragma once
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

// A farm plot and its crop, as the server told it last.
class FarmData final : public Obj {
public:
    int64_t FarmID = 0;
    Ref<Blueprint::Farm> FarmRef;
    int32_t TownRefID = 0;
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};
    Ref<Blueprint::Crop> CropRef;     // none: nothing is planted
    DateTime GrowAt;                  // when the crop is ripe
    Ref<Orvo::AvatarBaseInfo> Helper; // who watered the crop; none: nobody

    void Set(int64_t farmID, int32_t farmRefID, int32_t townRef);
    void SetPos(const Ref<Orvo::GrPos>& pos, Blueprint::Direction direction);
    void SetCrop(int32_t cropRefID, DateTime growAt);
    void SetHelper(Ref<Orvo::AvatarBaseInfo> helper) { Helper = std::move(helper); }

    int64_t HelperId() const; // 0: nobody
    bool HasCrop() const { return bool(CropRef); }
    bool CanHarvest() const; // by the time alone, also without a crop
};
