// The short-cuts to one of the player's objects. Except for Flower, they rank all candidates, and choose the first with
// the highest rank.
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/fields/crop_seed_widget.h"
#include "features/placement/prop_select_widget.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "protocol/ranch.h"
#include "protocol/specialty.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/production/tree_data.h"
#include "state/town/town_data.h"
#include "state/town/town_flower_data.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/outdoor_grid_object_controller.h"
#include "world/pickups/flower_manager.h"

namespace ShortCutHelper {
namespace {
// Offer calculates with these values, so their order matters.
enum class Use { None, Idle, Ready }; // how well an object suits the short-cut now, from worst to best

class BestThing {
public:
    explicit BestThing(IdentifierType kind) : kind(kind) {}

    // Remembers the best object so far. Of two that can be used equally well, prefers the one in the area on screen.
    void Offer(int64_t candidateNo, int32_t candidateArea, Use use) {
        // The use counts double and the area on screen adds one, so the area only breaks ties.
        // Ready gives 4 here and 3 elsewhere, Idle gives 2 and 1, and None gives 0 in both. A
        // ready object far away (3) therefore beats an idle one nearby (2).
        int priority = use == Use::None ? 0 : 2 * int(use) - !IsCurrentArea(candidateArea);
        // Equal priority doesn't replace the earlier object, so the first one wins. Because the
        // start value is -1, an object with Use::None (0) is still remembered when there is
        // nothing better.
        if (priority <= bestPriority) return;
        bestPriority = priority;
        no = candidateNo;
        area = candidateArea;
    }

    // True after the first Offer, even if that object has Use::None.
    bool Exists() const { return bestPriority >= 0; }
    int64_t No() const { return no; }

    // Leads to the object's area or out of the room, if needed. Otherwise calls `arrive` with the object.
    bool Lead(bool dryRun, Fn<bool(Ptr<SceneObject>)> arrive = LookAtAndSelect) const {
        if (!Exists()) return false;
        // The order matters: the area comes first, then the way outdoors, then the object, because
        // the lookup below is meant for the area on screen. A dry run ends before the lookup, so
        // its true doesn't promise that the object is in the scene.
        if (!IsCurrentArea(area)) return UiMultiTown(area, dryRun);
        if (!IsOutdoors()) return ShowArrowAtWarp(dryRun);
        if (dryRun) return true;
        auto things = PlaceableKind::Of(kind);
        auto ctrl = things ? things->Find(no) : nullptr;
        // Without a controller the result is false and `arrive` isn't called.
        return ctrl && arrive(ctrl->GetSceneObject());
    }

private:
    IdentifierType kind;
    int bestPriority = -1;
    int64_t no = 0;
    int32_t area = 0;
};

// 0 or a negative number means that any kind will do.
bool IsWanted(int32_t refID, int32_t wanted) { return wanted <= 0 || refID == wanted; }
Use ReadyIf(bool isReady) { return isReady ? Use::Ready : Use::Idle; }
}

bool Factory(int32_t factoryRefID, bool dryRun) {
    BestThing best(IdentifierType::Factory);
    for (auto& [no, factory] : DataManager::Instance().Factories) {
        // A complete product outranks this value, even in an unfinished factory. An unfinished one
        // without a product is still offered, as the last resort.
        Use idle = factory->IsUnfinished() ? Use::None : Use::Idle;
        if (IsWanted(factory->FactoryRef->ID, factoryRefID))
            best.Offer(no, factory->TownRefID, factory->HasCompleteProduct() ? Use::Ready : idle);
    }
    return best.Lead(dryRun);
}

bool LeadToUnfinishedFactory(int32_t factoryRefID) {
    // Finished factories aren't offered at all, so without an unfinished one the result is false.
    // Since the rest are equally idle, the area on screen decides (2 against 1).
    BestThing best(IdentifierType::Factory);
    for (auto& [no, factory] : DataManager::Instance().Factories)
        if (factory->IsUnfinished() && IsWanted(factory->FactoryRef->ID, factoryRefID))
            best.Offer(no, factory->TownRefID, Use::Idle);
    return best.Lead(/*dryRun=*/false);
}

// ---- what grows

bool Tree(int32_t treeRefID, bool dryRun) {
    using enum TreeData::TreeState;
    // A tree with fruit comes first, then a living one. A dead tree is chosen only if the matching
    // trees are all dead.
    BestThing best(IdentifierType::Tree);
    for (auto& [no, tree] : DataManager::Instance().Trees)
        if (IsWanted(tree->TreeRef->ID, treeRefID))
            best.Offer(no, tree->TownRefID, tree->State() == Dead ? Use::None : ReadyIf(tree->State() == HasFruit));
    return best.Lead(dryRun);
}

bool Farm(int32_t cropRefID, bool dryRun) {
    // Set before the plot is selected, because selecting it can open the bar of seeds, which
    // should start at this crop.
    if (!dryRun) CropSeedWidget::SetStartSeed(cropRefID);
    BestThing best(IdentifierType::Farm);
    // Plots with a crop are offered too, with the lowest rank, so Exists is false only if the
    // player has no plot at all. In that case the catalogue shows one to buy, but only outdoors.
    for (auto& [no, farm] : DataManager::Instance().Farms)
        best.Offer(no, farm->TownRefID, farm->HasCrop() ? Use::None : Use::Idle);
    if (!best.Exists()) return IsOutdoors() && UiFarm(dryRun);
    if (!best.Lead(dryRun)) return false;
    // Waits for the bar of seeds, so it is started only after Lead has succeeded.
    if (!dryRun) ShowArrowOnSeed(cropRefID);
    return true;
}

bool Crop(int32_t cropRefID, bool dryRun) {
    // Empty plots are left out before CropRef is read. Crops that can be harvested come before
    // those still growing.
    BestThing best(IdentifierType::Farm);
    for (auto& [no, farm] : DataManager::Instance().Farms)
        if (farm->HasCrop() && IsWanted(farm->CropRef->ID, cropRefID))
            best.Offer(no, farm->TownRefID, ReadyIf(farm->CanHarvest()));
    return best.Lead(dryRun);
}

bool Flower(int32_t stuffRefID, bool dryRun) {
    auto garden = DataManager::Instance().TownFlower;
    // Outside the main area this gives up and doesn't lead the player there.
    if (!garden || !DataManager::Instance().Town->IsMainArea()) return false;
    for (auto& slot : garden->FlowerSlots) {
        // A default GrowAt means that no time is set, and a later one that the flower isn't grown
        // yet. Example: with GrowAt at 10:00, the slot is skipped at 9:59 and accepted at 10:00.
        if (slot->FlowerRef != stuffRefID || slot->GrowAt == DateTime() || slot->GrowAt > ServerClock->Now()) continue;
        if (!IsOutdoors()) return ShowArrowAtWarp(dryRun);
        auto flower = FlowerManager::Instance().Find(slot->SlotNo);
        return dryRun || (flower && ShowArrowAt(flower->GetSceneObject()));
    }
    return false;
}

// ---- ranches

bool Ranch(int32_t ranchRefID) {
    // A finished ranch is preferred, but an unfinished one is still used if there is no other.
    BestThing best(IdentifierType::Ranch);
    for (auto& [no, ranch] : DataManager::Instance().Ranches)
        if (IsWanted(ranch->RanchRef->ID, ranchRefID))
            best.Offer(no, ranch->TownRefID, ReadyIf(!ranch->IsUnfinished()));
    return best.Lead(/*dryRun=*/false);
}

bool Livestock(int32_t livestockRefID, bool dryRun) {
    auto& data = DataManager::Instance();
    // The candidates are ranches, not animals: the player is led to where the animal lives. A
    // ranch is offered once per matching animal, and its best one counts. With one animal without
    // a product (2) and one with a product (4), a ranch on screen ends up with 4.
    BestThing best(IdentifierType::Ranch);
    for (auto& [key, animal] : data.Livestocks)
        if (auto ranch = At(data.Ranches, int64_t(animal->RanchNo));
            ranch && IsWanted(animal->LivestockRef->ID, livestockRefID))
            best.Offer(ranch->RanchID, ranch->TownRefID, ReadyIf(animal->HasProduct()));
    return best.Lead(dryRun);
}

bool UiLivestock(int32_t livestockRefID, bool dryRun) {
    // Without a row for this animal, the type can't be compared, and the ranches all qualify. Full
    // ones rank below those with room.
    auto animal = Row<Blueprint::Livestock>(livestockRefID);
    BestThing best(IdentifierType::Ranch);
    for (auto& [no, ranch] : DataManager::Instance().Ranches)
        if (!animal || ranch->RanchRef->Type == animal->Type)
            best.Offer(no, ranch->TownRefID, ReadyIf(!ranch->IsFull()));
    if (best.Exists())
        return best.Lead(dryRun, [livestockRefID](Ptr<SceneObject> ranch) {
            // Runs on arrival only, so the catalogue stays closed while the player still has to
            // change area or leave a room.
            PropSelectWidget::ShowArrowOnShopMenu(CatalogueTab::Ranch, livestockRefID);
            return LookAt(ranch);
        });

    // Without a suitable ranch, the player is shown the card of one to buy, so a dry run returns
    // true.
    if (dryRun) return true;
    if (!IsOutdoors()) return ShowArrowAtWarp(/*dryRun=*/false);
    auto home = animal ? FindRow<Blueprint::Ranch>([&](auto& row) { return row.Type == animal->Type; }) : nullptr;
    return UiRanch(home ? home->ID : livestockRefID);
}

// ---- facilities

static bool IsBuilt(int64_t facilityNo) {
    // The entry is used without a null check, so `facilityNo` must be a key of Facilities.
    return At(DataManager::Instance().Facilities, facilityNo)->FacilityState == Orvo::FacilityState::Normal;
}

// A facility that isn't built is Idle, and `ofBuilt` places the built ones around it: Ready puts
// them in front (4 or 3 against 2 or 1), None puts them behind (0).
static BestThing BestFacility(int32_t facilityRefID, Use ofBuilt) {
    BestThing best(IdentifierType::Facility);
    for (auto& [no, facility] : DataManager::Instance().Facilities)
        if (IsWanted(facility->FacilityRef->ID, facilityRefID))
            best.Offer(no, facility->TownRefID, IsBuilt(no) ? ofBuilt : Use::Idle);
    return best;
}

// Calls `arrive` with a facility that is built. One that is still being built is selected instead.
static bool LeadToBuiltFacility(int32_t facilityRefID, Fn<bool(Ptr<SceneObject>)> arrive) {
    auto best = BestFacility(facilityRefID, Use::Ready);
    // Built ones rank higher here, so if the best isn't built, no matching one is. Exists has to
    // be asked first, because IsBuilt needs a valid number.
    return best.Exists() && IsBuilt(best.No()) ? best.Lead(/*dryRun=*/false, arrive) : best.Lead(/*dryRun=*/false);
}

// Prefers a facility still being built, and falls back on a built one.
bool BuildFacility(int32_t facilityRefID) { return BestFacility(facilityRefID, Use::None).Lead(/*dryRun=*/false); }
bool Facility(int32_t facilityRefID) { return BestFacility(facilityRefID, Use::Ready).Lead(/*dryRun=*/false); }

bool UseFacility(int32_t facilityRefID) {
    return LeadToBuiltFacility(facilityRefID, [](Ptr<SceneObject> facility) {
        // Sits in the callback so that the guide is paused on arrival, not when the player is
        // first sent to another area or out of a room.
        PauseBeginnerGuide();
        return ShowArrowAt(facility);
    });
}

bool MoveFacility(int32_t facilityRefID) {
    return LeadToBuiltFacility(facilityRefID, [](Ptr<SceneObject> facility) {
        constexpr float overview = 2;
        // Stops before the zoom is changed if there is no object. ShowArrowOnEdit then goes on
        // over several frames, after this function has returned.
        if (!LookAt(facility)) return false;
        GameManager->Scene->CameraController->SetZoomRate(overview);
        ShowArrowOnEdit(facility);
        return true;
    });
}

// ---- makers of specialties

static bool LeadToMakerOf(std::optional<int32_t> stuffRefID, bool dryRun) {
    // Here an empty optional means any maker, so a given number is compared as it is, even 0.
    // Makers with a product come first, and the chosen one gets an arrow and isn't selected.
    BestThing best(IdentifierType::SpecialtyMaker);
    for (auto& [no, maker] : DataManager::Instance().SpecialtyMakers)
        if (!stuffRefID || OrNew(maker->SpecialtyMakerRef->Stuff)->ItemRef == *stuffRefID)
            best.Offer(no, maker->TownRefID, ReadyIf(maker->HasProduct()));
    return best.Lead(dryRun, ShowArrowAt);
}

bool SpecialtyMaker() { return LeadToMakerOf(std::nullopt, /*dryRun=*/false); }
bool SpecialtyMaker(int32_t stuffRefID, bool dryRun) { return LeadToMakerOf(stuffRefID, dryRun); }
}
