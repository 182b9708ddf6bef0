/*
 * Fills in a farm plot and compares its ripening time with the server clock. Nobody is stored as
 * an invalid avatar, both at construction and when SetHelper gets null, so HelperId can read
 * Helper without a null test.
 */
#include "state/production/farm_data.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "state/tables/blueprint_storage.h"

FarmData::FarmData() : Helper(Orvo::AvatarBaseInfo::Invalid()) {}

void FarmData::Set(int64_t farmID, int32_t farmRefID, int32_t townRef) {
    FarmID = farmID;
    FarmRef = Row<Blueprint::Farm>(farmRefID);
    TownRefID = townRef;
}

void FarmData::SetCrop(int32_t cropRefID, DateTime growAt) {
    CropRef = Row<Blueprint::Crop>(cropRefID);
    GrowAt = growAt;
}

void FarmData::SetHelper(Ref<Orvo::AvatarBaseInfo> helper) {
    Helper = helper ? helper : Orvo::AvatarBaseInfo::Invalid();
}

int64_t FarmData::HelperId() const { return Helper->AvatarID; }

bool FarmData::CanHarvest() const { return ServerClock->Now() >= GrowAt; }
