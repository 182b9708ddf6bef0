#include "state/production/farm_data.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "protocol/town.h"
#include "state/tables/blueprint_storage.h"

void FarmData::Set(int64_t farmID, int32_t farmRefID, int32_t townRef) {
    FarmID = farmID;
    FarmRef = Row<Blueprint::Farm>(farmRefID);
    TownRefID = townRef;
}

void FarmData::SetPos(const Ref<Orvo::GrPos>& pos, Blueprint::Direction direction) {
    GridPos = {pos->X, pos->Y};
    Direction = direction;
}

void FarmData::SetCrop(int32_t cropRefID, DateTime growAt) {
    CropRef = Row<Blueprint::Crop>(cropRefID);
    GrowAt = growAt;
}

int64_t FarmData::HelperId() const { return Helper ? Helper->AvatarID : 0; }

bool FarmData::CanHarvest() const { return ServerClock->Now() >= GrowAt; }
