/*
 * Stores a specialty maker's run and its helper, and answers whether the product is ready and who
 * may help. An invalid avatar stands for nobody, so HanderId needs no null test.
 */
#include "state/production/specialty_maker_data.h"
#include "core/game/server_clock.h"
#include "protocol/avatar.h"
#include "protocol/table.h"

SpecialtyMakerData::SpecialtyMakerData() : Hander(Orvo::AvatarBaseInfo::Invalid()) {}

void SpecialtyMakerData::Set(int64_t specialtyMakerID, int32_t specialtyMakerRef, int32_t townRefID) {
    SpecialtyMakerID = specialtyMakerID;
    SpecialtyMakerRef = Row<Blueprint::Specialty>(specialtyMakerRef);
    TownRefID = townRefID;
}

void SpecialtyMakerData::SetHander(Ref<Orvo::AvatarBaseInfo> hander) {
    Hander = hander ? hander : Orvo::AvatarBaseInfo::Invalid();
}

int64_t SpecialtyMakerData::HanderId() const { return Hander->AvatarID; }

// DateTime() is in the past too, so an idle machine must be ruled out first.
bool SpecialtyMakerData::HasProduct() const { return FinishAt != DateTime() && FinishAt < ServerClock->Now(); }

bool SpecialtyMakerData::AllowsHelpFrom(Orvo::AvatarRelation visitor) const {
    // The relation is tested as bit flags, so other bits may be set beside Follower.
    bool isFriend = int(visitor) & int(Orvo::AvatarRelation::Follower);
    return isFriend || HanderTargetType == Orvo::SpecialtyMakerHanderTargetType::Any;
}
