/*
 * Works out where the player appears in their own town after the login, from the values saved on
 * the device and the current state of the town's buildings. ChooseArrival sets the saved area
 * first, then lets a building that can still be entered replace the area and add an indoor
 * location and the job that leads inside. The saved position and angle come last, and go to
 * whichever location was chosen. When a saved building no longer qualifies, the location stays
 * null and just the area is kept.
 */
#include "jobs/session/saved_arrival.h"
#include "characters/agents/agent_data.h"
#include "characters/agents/target_base.h"
#include "core/config/game_config.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/session/login_jobs.h"
#include "protocol/craft.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"

bool SavedArrival::IsIndoor() const { return spawnLoc && spawnLoc->indoor; }

// The building and its interior share one number and differ in type. The position and angle are
// left for ChooseArrival to fill in.
static Ref<AgentLocation> Inside(IdentifierType building, IdentifierType interior, int64_t id) {
    auto place = New<AgentLocation>();
    place->indoor = true;
    place->buildingID = {building, id};
    place->interiorID = {interior, id};
    return place;
}

// The house's own area replaces the saved one, so that area and location agree. The number is 0
// here because the house is addressed by type alone.
static void SetArrivalInHouse(SavedArrival& arrival, const Orvo::House& house) {
    arrival.townRefID = house.TownRef;
    arrival.spawnLoc = Inside(IdentifierType::House, IdentifierType::HouseInterior, 0);
    arrival.intoBuilding = Jobs::VisitHouseJob(/*visitTown=*/true, /*warpCtx=*/nullptr);
}

static void SetArrivalInBuilding(
    SavedArrival& arrival, IdentifierType building, IdentifierType interior, int64_t id, int32_t townRef) {
    arrival.townRefID = townRef;
    arrival.spawnLoc = Inside(building, interior, id);
    arrival.intoBuilding = Jobs::VisitBuildingJob({building, id}, /*visitTown=*/true, /*warpCtx=*/nullptr);
}

// A missing row counts as having no interior, just like a row marked Dummy.
template<class Building> static bool HasInterior(int32_t refID) { // a shop has no interior until it is opened
    auto row = Row<Building>(refID);
    return row && !row->Dummy;
}

static void SetArrivalInShop(SavedArrival& arrival, const Orvo::TownBag& town, int64_t id) {
    if (!town.ShopList) return;
    for (auto& shop : town.ShopList) {
        // The player's shop is found by its ShopNo, but the table row is looked up by ShopRef. The
        // search ends at the matching shop even if it can't be entered, which leaves the arrival
        // as it was.
        if (shop->ShopNo != id) continue;
        if (HasInterior<Blueprint::Shop>(shop->ShopRef))
            SetArrivalInBuilding(arrival, IdentifierType::Shop, IdentifierType::ShopInterior, id, shop->TownRef);
        return;
    }
}

// Each building type has its own State enum, so the state is compared as an int. A null building
// or another state leaves the arrival unchanged.
template<class B>
static void SetArrivalIfBuilt(
    SavedArrival& arrival, const Ref<B>& place, IdentifierType building, IdentifierType interior, int64_t id) {
    constexpr int normal = 1; // the value of Normal in the enums of all these buildings
    if (place && int(place->State) == normal) SetArrivalInBuilding(arrival, building, interior, id, place->TownRef);
}

SavedArrival ChooseArrival(const Orvo::TownBag& town) {
    using Key = PlayerLocalData::Key;
    using enum IdentifierType;
    SavedArrival arrival;
    // Returns the plain defaults: area 0, no location and no job.
    if (CutsceneManager::Instance().GetHasTutorialScene()) return arrival;

    auto& data = DataManager::Instance();
    auto me = data.MyAvatar;
    auto local = data.Local;
    // Set before the early returns below, so that they keep the saved area.
    arrival.townRefID = local->Get(Key::AvatarLoc_TownRef, GameConfig::Contents::TownRefID_Default);
    bool hasHouse = town.House && BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::HouseEnter);
    // The house takes precedence over the saved place here. Returning at once also keeps the saved
    // position, which may belong to another scene, out of the house.
    if (hasHouse && me->LoginFreq == Orvo::LoginFreq::Rarely) {
        SetArrivalInHouse(arrival, *town.House);
        return arrival;
    }
    // If nothing was saved, the player counts as having been in their own town.
    if (!local->Get(Key::AvatarLoc_InMyTown, true)) return arrival;

    IdentifierType building = Undefined;
    std::string saved = local->Get(Key::AvatarLoc_BuildingType, std::string());
    if (!Parse(saved, building)) return arrival;
    int64_t id = local->Get(Key::AvatarLoc_BuildingID, int64_t(0));
    switch (building) {
    case House:
        if (hasHouse) SetArrivalInHouse(arrival, *town.House);
        break;
    case Shop: SetArrivalInShop(arrival, town, id); break;
    case Aquarium: SetArrivalIfBuilt(arrival, town.Aquarium, building, AquariumInterior, id); break;
    // Two conditions must hold: the table row has an interior, and the state is Normal.
    case BeautyShop:
        if (town.BeautyShop && HasInterior<Blueprint::BeautyShop>(town.BeautyShop->BeautyShopRef))
            SetArrivalIfBuilt(arrival, town.BeautyShop, building, BeautyShopInterior, id);
        break;
    case CraftShop: SetArrivalIfBuilt(arrival, town.CraftShop, building, CraftShopInterior, id); break;
    // An empty location, unlike null, receives the saved position below.
    case Undefined: arrival.spawnLoc = New<AgentLocation>(); break; // outdoors
    default: break;
    }
    // Skipped if the saved building can't be entered, because a position inside a room means
    // nothing outdoors. For example, a saved shop that is now a Dummy gives the saved area and the
    // usual place in it.
    if (arrival.spawnLoc) {
        arrival.spawnLoc->targetPos = New<Reactive::TargetPos>(local->Get(Key::AvatarLoc_Position, Vec2()));
        arrival.spawnLoc->targetAngle = local->Get(Key::AvatarLoc_Angle, 0.f);
    }
    return arrival;
}
