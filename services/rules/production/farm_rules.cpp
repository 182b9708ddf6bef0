/*
 * Runs the player's crop plots, from adding and sowing them to watering and harvesting. A crop
 * goes from sown to ripe purely by comparing GrowAt with the current time, so nothing has to run
 * at the moment it ripens. SetCrop is the shared step that replaces crop, time and helper together
 * and tells the town. Requests look up plots in the player's own town, except watering, which
 * works on the visited one. The handlers for new, grown and renewed towns fill plots through the
 * same helpers.
 */
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/order.h"
#include "protocol/town.h"
#include "services/rules/avatar/skills.h"
#include "services/rules/player.h"

namespace Rules {
using Act = Blueprint::MainQuestActionType;

static Ref<Farm> FarmOf(TownBag& town, int no) {
    return Need(Find(town.FarmList, &Farm::FarmNo, no), FarmResult::BadFarmNo);
}

// A cropRef of 0 leaves the plot empty. The helper is cleared because it belongs to the previous
// crop, and a new crop may be watered again.
static void SetCrop(Ref<Farm> farm, int cropRef, DateTime growAt) {
    farm->CropRef = cropRef;
    farm->GrowAt = growAt;
    farm->HelperInfo = nullptr;
    TellTown(From<FarmChangeCropState>(farm));
}

static DateTime RipeAt(int cropRef) {
    return Now() + TimeWithSkill(Blueprint::SkillType::Farm, Minutes(Row<Blueprint::Crop>(cropRef)->CoolTime));
}

static bool HasRoomForPlot() {
    int allowed = 0;
    // Takes the highest MaxQty among the levels reached, so the order of rows doesn't matter. With
    // rows 1→3, 5→6 and 10→9, a level 7 player may have 6 plots.
    for (auto [level, row] : Table<Blueprint::FarmQty>())
        if (level <= MyLevel()) allowed = std::max<int>(allowed, row->MaxQty);
    return std::ssize(MyTown().FarmList) < allowed;
}

static Ref<Farm> AddFarm(int farmRef, int townRef, Ref<GrPos> pos) {
    auto farms = MyTown().FarmList;
    return Add(farms, Make<Farm>(NextNo(farms, &Farm::FarmNo), farmRef, townRef, pos));
}

ON(NewPlayer) {
    for (auto& preset : Presets(Blueprint::PresetType::Farm)) {
        SetCrop(AddFarm(preset->ID, MainTownRef, preset->Pos), preset->Param, Now());
        Gain(preset->Param, 1);
    }
}

ON(GrownPlayer) { // adds a ripe plot of each crop, then a half-grown one of each, as far as the level allows
    auto plot = Row<Blueprint::Farm>(Presets(Blueprint::PresetType::Farm).at(0)->ID);
    for (bool isRipe : {true, false})
        for (auto [id, crop] : Table<Blueprint::Crop>()) {
            // Checked again for each crop, as every plot added uses up room. With room for 5 and 4
            // crops, the town gets 4 ripe plots and 1 half grown.
            if (Row<Blueprint::Stuff>(id)->LevLimit > MyLevel() || !HasRoomForPlot()) continue;
            auto farm = AddFarm(plot->ID, MainTownRef, event.land.Take(plot->Area, District::Fields));
            SetCrop(farm, id, isRipe ? Now() : Now() + Minutes(crop->CoolTime / 2));
        }
}

ON(Renewal) { // leaves every other crop half grown, with enough time for guests to water it
    constexpr int LeastMinutes = 10;
    for (auto& farm : Town().FarmList) {
        if (!farm->CropRef || Now() < farm->GrowAt) continue;
        farm->HelperInfo = nullptr; // otherwise it would count as watered at every later visit
        if (farm->FarmNo % 2 == 0) continue;
        // A CoolTime of 60 gives 30 minutes, while 5 gives 2 and is raised to 10.
        int minutes = std::max(Row<Blueprint::Crop>(farm->CropRef)->CoolTime / 2, LeastMinutes);
        SetCrop(farm, farm->CropRef, Now() + Minutes(minutes));
    }
}

RULE(FarmAdd) {
    Need(HasRoomForPlot(), FarmResult::OverflowFarm);
    NeedOpenArea(req.TownRef);
    Pay(Coin, Need(Row<Blueprint::Farm>(req.FarmRef), FarmResult::BadFarmRef)->Price);
    TellTown(From<FarmChangeAdd>(AddFarm(req.FarmRef, req.TownRef, req.Pos)));
    AnnounceDeed(Act::FarmPossess, req.FarmRef);
}

RULE(FarmMove) {
    auto farm = FarmOf(MyTown(), req.FarmNo);
    Place(*farm, req);
    TellTown(From<FarmChangeMove>(farm));
}

RULE(FarmRemove) { // also removes its crop
    auto farm = FarmOf(MyTown(), req.FarmNo);
    Remove(MyTown().FarmList, farm);
    TellTown(From<FarmChangeRemove>(farm));
}

// Takes no payment itself. It returns the crop so that the caller can charge either one item from
// storage or crystals.
static Ref<Blueprint::Crop> Sow(int farmNo, int cropRef) {
    auto crop = Need(Row<Blueprint::Crop>(cropRef), FarmResult::BadCropRef);
    NeedLevel(Row<Blueprint::Stuff>(cropRef)->LevLimit);
    auto farm = FarmOf(MyTown(), farmNo);
    Need(!farm->CropRef, FarmResult::CropExist);
    SetCrop(farm, cropRef, RipeAt(cropRef));
    AnnounceDeed(Act::FarmCropAdd, cropRef);
    return crop;
}

RULE(FarmCropAdd) {
    for (int no : req.FarmNoList) Spend(Sow(no, req.CropRef)->ID, 1);
}

RULE(FarmCropAddNow) { Pay(Crystal, Sow(req.FarmNo, req.CropRef)->Crystal); }

RULE(FarmCropFinishNow) {
    auto farm = FarmOf(MyTown(), req.FarmNo);
    Need(farm->CropRef, FarmResult::CropNotExist);
    Need(farm->CropRef == req.CropRef, FarmResult::BadCropRef);
    Need(Now() < farm->GrowAt, FarmResult::NotGrowing);
    PayCrystals(PriceOfWait(farm->GrowAt, &Blueprint::TimeCost::FarmProductionTime), req.CostCrystalSum);
    // Doesn't go through SetCrop, which would forget who watered the crop.
    farm->GrowAt = JustNow();
    TellTown(From<FarmChangeCropState>(farm));
}

RULE(FarmCropWater) {
    auto farm = FarmOf(Town(), req.FarmNo);
    Need(TownId() != MyId(), FarmResult::BadTownPermit);
    Need(farm->CropRef, FarmResult::CropNotExist);
    Need(Now() < farm->GrowAt, FarmResult::BadGrowAt);
    Need(!farm->HelperInfo, FarmResult::AlreadyWatering);
    auto isWateredByMe = [](auto& other) { return other->HelperInfo && other->HelperInfo->AvatarID == MyId(); };
    Need(std::ranges::count_if(Town().FarmList, isWateredByMe) <
             Constant(Blueprint::ConstantType::FarmWateringTownCountMax),
        FarmResult::OverflowTownWateringCount);
    // Comes after the other checks, so that a refused request uses no bucket.
    Need(WaterBuckets().Take(), FarmResult::UnderflowWaterBucket);
    ack.FarmWaterBucketInfo = Me().FarmWaterBucketInfo;
    farm->HelperInfo = InfoOf(MyId());
    TellTown(From<FarmChangeCropState>(farm));
    auto plot = Row<Blueprint::Farm>(farm->FarmRef);
    Earn(Heart, plot->HelperHeart);
    Gain(plot->HelperTicketReward, Stock::Ticket);
    AddFame(plot->HelperFame);
    AnnounceDeed(Act::FarmCropWater);
}

static void Harvest(List<int32_t> numbers) {
    for (int no : numbers) {
        auto farm = FarmOf(MyTown(), no);
        // An empty plot has CropRef 0, which finds no crop and ends here.
        auto crop = Need(Row<Blueprint::Crop>(farm->CropRef), FarmResult::CropNotExist);
        Need(farm->GrowAt <= Now(), FarmResult::BadGrowAt);
        // Emptying the plot first means that a number listed twice fails at its second turn. The
        // crop row stays usable, since it comes from the table and not from the plot.
        SetCrop(farm, 0, {});
        Gain(crop->ID, crop->FruitQty);
        // Half of the harvest only replaces the seeds, and gives no experience.
        AddProductionExp(Blueprint::SkillType::Farm, crop->ID, /*pieces=*/crop->FruitQty / 2);
        AnnounceDeed(Act::FarmCropCollect, crop->ID, crop->FruitQty);
    }
}

RULE(FarmCropCollect) { Harvest(req.FarmNoList); }
RULE(FarmCropCollectMulti) { Harvest(req.FarmNoList); }
}
