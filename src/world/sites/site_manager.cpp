/*
 * Creates the sites of a map from its markers, and answers which of them are unopened or
 * affordable. LoadSlots fills both the shared site data and the registry of controllers, which the
 * other methods search. An opened site stays in the registry while its animation runs, so the
 * searches check IsOpened themselves.
 */
#include "world/sites/site_manager.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/sites/field_slot.h"

void SiteManager::LoadSlots() {
    auto& data = DataManager::Instance();
    for (auto& [slotIndex, marker] : data.FieldSlots) {
        auto slot = Row<Blueprint::FieldSlot>(slotIndex);
        // Markers also stand for flowers, shellfish and treasure boxes, which are skipped here.
        if (!slot || slot->Type != Blueprint::FieldSlotType::Site) continue;
        auto site = New<SiteData>(slot);
        if (!site->SiteRef || site->IsOpened()) continue;
        site->GridPos = marker->GetGridPos();
        site->Direction = marker->direction;
        data.Sites[slotIndex] = site;

        auto ctrl = New<SiteController>(site);
        Ctrls.Add(ctrl->ID(), ctrl);
        // The controller is registered before it is shown, so a failed attempt has to be undone
        // with Despawn.
        if (!TryToShow(ctrl->ID(), site->GridPos, [&] { return ctrl; })) Despawn(ctrl->ID());
    }
}

void SiteManager::SetSiteOpened(int32_t slotId) {
    if (auto site = Ctrls.GetOrNull({IdentifierType::Site, slotId})) site->OpenSite();
}

// First removes the sites that were still being cleared when the player went indoors. They must not reappear.
void SiteManager::ResetPhysics() {
    while (auto site = Find([](auto& site) { return site->Data->IsOpened(); })) site->FinishOpening();
    // Only unopened sites are left now. The loop above searches afresh after each removal, because
    // FinishOpening changes the registry that is being searched.
    ControllerRegistry::ResetPhysics();
}

Ptr<SceneObject> SiteManager::GetNotOpenSite() const {
    auto site = Find([](auto& site) { return !site->Data->IsOpened(); });
    return site ? site->GetSceneObject() : nullptr;
}

// Returns null indoors and in other towns. Otherwise a site has to pass all three requirements at
// once; failing one moves the search on to the next site.
Ptr<SceneObject> SiteManager::GetOpenSiteEnough() const {
    auto& data = DataManager::Instance();
    if (!data.IsInMyTown() || !data.IsOutdoor()) return nullptr;
    auto site = Find([](auto& site) {
        auto& row = *site->Data->SiteRef;
        return !site->Data->IsOpened() && GetSiteMaterialEnough(row) && GetSiteFieldPointEnough(row) &&
               GetSiteLevelEnough(row);
    });
    return site ? site->GetSceneObject() : nullptr;
}

bool SiteManager::GetSiteMaterialEnough(const Blueprint::Site& siteRef) {
    return std::ranges::all_of(std::array{siteRef.Material1, siteRef.Material2, siteRef.Material3}, [](auto& needed) {
        // An empty entry asks for nothing, so a site without materials passes. The exact amount is
        // enough: 3 needed and 3 owned is met.
        return !needed || DataManager::Instance().MyAvatar->GetStuffCount(needed->ItemRef) >= needed->Count;
    });
}

bool SiteManager::GetSiteFieldPointEnough(const Blueprint::Site& siteRef) {
    return DataManager::Instance().Town->FieldPoint >= siteRef.FieldPointLimit;
}

bool SiteManager::GetSiteLevelEnough(const Blueprint::Site& siteRef) {
    return DataManager::Instance().Resident->Level >= siteRef.LevLimit;
}

void SiteManager::ApplyQualitySetting() {
    // Sites without an object are skipped; a model that loads later applies the setting in
    // OnModelLoaded.
    for (auto& [id, site] : Ctrls)
        if (site->Object) site->Object->ApplyQualitySetting();
}
