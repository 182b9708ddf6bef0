/*
 * Lets players lay out fields, plant, water and harvest. A field holds one crop at most, and a
 * CropRef of 0 means that it is empty. Planting spends one of the crop and sets the time when it
 * is ripe, which watering doesn't change. Watering works only in other towns: it notes the helper
 * on the field and pays them hearts. Planting, harvesting and regrowth all go through SetCrop.
 */
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
using Act = Blueprint::MainQuestActionType;
using enum Blueprint::ConstantType;

static Ref<Farm> FarmOf(TownBag& town, int no) {
    return Need(Find(town.FarmList, &Farm::FarmNo, no), FarmResult::BadFarmNo);
}

static void SetCrop(Ref<Farm> farm, int cropRef, DateTime growAt) {
    farm->CropRef = cropRef;
    farm->GrowAt = growAt;
    // Every new crop starts unwatered. Without this, RULE(FarmCropWater) would refuse it because
    // of the last crop's helper.
    farm->HelperInfo = nullptr;
    Show(From<FarmChangeCropState>(farm));
}

ON(NewPlayer) {
    constexpr int soil = 1009, wheat = 20101;
    Me().FarmWaterBucketInfo = Make<FarmWaterBucketInfo>(Constant(FarmWaterBucketCountMax), Now());
    Gain(wheat, 6);
    // Only neighbours begin with fields: three with wheat, at x = 30, 32 and 34.
    for (int no = 1; event.neighbour && no <= 3; ++no)
        Add(MyTown().FarmList, Make<Farm>(no, soil, 1, Make<GrPos>(28 + 2 * no, 30), wheat));
}

ON(Arrival) { // at a neighbour's there is always something to water
    if (!std::ranges::count(Neighbours, TownId())) return;
    // Ripe crops start growing again, because ripe ones can't be watered. Those still growing keep
    // their helper.
    for (auto& farm : Town().FarmList)
        if (farm->GrowAt <= Now())
            SetCrop(farm, farm->CropRef, Now() + Minutes(Row<Blueprint::Crop>(farm->CropRef)->CoolTime));
}

RULE(FarmAdd) {
    auto farms = MyTown().FarmList;
    // The limit is the highest MaxQty among the rows that the player's level has reached. Without
    // such a row it stays 0, and the request is refused.
    size_t most = 0;
    for (auto [id, row] : Table<Blueprint::FarmQty>())
        if (row->Lv <= Me().AvatarLevel->Level) most = std::max<size_t>(most, row->MaxQty);
    Need(farms.size() < most, FarmResult::OverflowFarm);
    Pay(Coin, Need(Row<Blueprint::Farm>(req.FarmRef), FarmResult::BadFarmRef)->Price);
    Show(From<FarmChangeAdd>(Add(farms, Make<Farm>(NextNo(farms, &Farm::FarmNo), req.FarmRef, req.TownRef, req.Pos))));
    Did(Act::FarmPossess, req.FarmRef);
}

RULE(FarmMove) {
    auto farm = FarmOf(MyTown(), req.FarmNo);
    farm->Pos = req.Pos;
    Show(From<FarmChangeMove>(farm));
}

RULE(FarmRemove) {
    auto farm = FarmOf(MyTown(), req.FarmNo);
    Need(!farm->CropRef, FarmResult::CropExist);
    Remove(MyTown().FarmList, farm);
    Show(From<FarmChangeRemove>(farm));
}

RULE(FarmCropAdd) {
    auto crop = Need(Row<Blueprint::Crop>(req.CropRef), FarmResult::BadCropRef);
    NeedLevel(Row<Blueprint::Stuff>(crop->ID)->LevLimit);
    for (int no : req.FarmNoList) {
        auto farm = FarmOf(MyTown(), no);
        // This also refuses a field that is listed twice, since the first pass has planted it.
        Need(!farm->CropRef, FarmResult::CropExist);
        Spend(crop->ID, 1);
        SetCrop(farm, crop->ID, Now() + Minutes(crop->CoolTime));
        Did(Act::FarmCropAdd, crop->ID);
    }
}

RULE(FarmCropWater) {
    auto farm = FarmOf(Town(), req.FarmNo);
    Need(TownId() != MyId(), FarmResult::BadTownPermit);
    Need(farm->CropRef, FarmResult::CropNotExist);
    Need(Now() < farm->GrowAt, FarmResult::BadGrowAt);
    Need(!farm->HelperInfo, FarmResult::AlreadyWatering);
    // The answer refers to the player's own buckets, so it shows the count after one has been
    // taken below.
    auto buckets = ack.FarmWaterBucketInfo = Me().FarmWaterBucketInfo;
    Need(TakeToken(buckets->FarmWaterBucketCount, buckets->FarmWaterBucketLastUpdateAt,
             Constant(FarmWaterBucketCountMax), Minutes(Constant(FarmWaterBucketCoolTimeMinute))),
        FarmResult::UnderflowWaterBucket);
    farm->HelperInfo = InfoOf(MyId());
    Show(From<FarmChangeCropState>(farm));
    Earn(Heart, Row<Blueprint::Farm>(farm->FarmRef)->HelperHeart);
    Did(Act::FarmCropWater);
}

static void Harvest(List<int32_t> numbers) {
    for (int no : numbers) {
        auto farm = FarmOf(MyTown(), no);
        // An empty field fails here. The row is fetched before SetCrop clears the field, because
        // the rewards below still need it.
        auto crop = Need(Row<Blueprint::Crop>(farm->CropRef), FarmResult::CropNotExist);
        Need(farm->GrowAt <= Now(), FarmResult::BadGrowAt);
        SetCrop(farm, 0, {});
        Gain(crop->ID, crop->FruitQty);
        AddExp(Row<Blueprint::Stuff>(crop->ID)->Exp);
        Did(Act::FarmCropCollect, crop->ID, crop->FruitQty);
    }
}

RULE(FarmCropCollect) { Harvest(req.FarmNoList); }
RULE(FarmCropCollectMulti) { Harvest(req.FarmNoList); }
}
