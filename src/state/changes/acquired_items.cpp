/*
 * Reduces the change lists of a response to flat lists of gains, leaving out costs and zero
 * deltas. Crops and barn items pass through AddStored, which merges them by type and ID. The other
 * kinds pass through Gains or, for tickets, a separate loop, and are appended without a search.
 * Each function starts with an empty result and only reads the changes.
 */
#include "state/changes/acquired_items.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include <algorithm>

namespace DataHelper {
using namespace Orvo;

static void AddStored(Acquisitions& all, MyAvatarData::AssetAcquisition gain) {
    if (gain.count < 1) return;
    // The type is part of the key, so a crop and a barn item with the same ID keep separate
    // entries.
    auto same = std::ranges::find_if(
        all, [&](auto& known) { return known.blueprintType == gain.blueprintType && known.refID == gain.refID; });
    if (same == all.end()) return all.push_back(gain);
    // Later gains are added to both numbers of the first entry: gains of 2 and 3 leave count at 5
    // and raise storageCount by 3.
    same->count += gain.count;
    same->storageCount += gain.count;
}

// R only supplies the type stored in the entries; `kind` selects the part of each change to read,
// and `ref` the ID within that part.
template<class R, class Change, class ItemCount>
static Acquisitions Gains(List<Ref<Change>> changes, Ref<ItemCount> Change::* kind, int32_t ItemCount::* ref) {
    Acquisitions all;
    for (auto& c : ChangesOfKind(changes, kind))
        if (c->DeltaItemCount > 0) all.push_back({typeid(R), (*c).*ref, c->DeltaItemCount});
    return all;
}

Acquisitions GetAcquiredItems(List<Ref<SiloChangeBase>> siloChanges, List<Ref<BarnChangeBase>> barnChanges,
    List<Ref<FurnitureChangeBase>> furnitureChanges) {
    Acquisitions all;
    for (auto& c : ChangesOfKind(siloChanges, &SiloChangeBase::SiloItemChangeCount))
        AddStored(all, {typeid(Blueprint::Crop), c->SiloItemRef, c->DeltaItemCount, c->NewTypeCount});
    for (auto& c : ChangesOfKind(barnChanges, &BarnChangeBase::BarnItemChangeCount))
        AddStored(all, {typeid(Blueprint::Stuff), c->BarnItemRef, c->DeltaItemCount, c->NewTypeCount});
    std::ranges::copy(GetAcquiredFurnitures(furnitureChanges), std::back_inserter(all));
    return all;
}

Acquisitions GetAcquiredFurnitures(List<Ref<FurnitureChangeBase>> furnitureChanges) {
    return Gains<Blueprint::Furniture>(
        furnitureChanges, &FurnitureChangeBase::FurnitureItemChangeCount, &FurnitureItemChangeCount::FurnitureRef);
}

Acquisitions GetAcquiredTickets(List<Ref<TicketChangeBase>> ticketChanges) {
    Acquisitions all;
    // Gains can't be used here, because it reads DeltaItemCount and the ticket part has
    // DeltaCount.
    for (auto& c : ChangesOfKind(ticketChanges, &TicketChangeBase::TicketItemChangeCount))
        if (c->DeltaCount > 0) all.push_back({typeid(Blueprint::Ticket), c->TicketRef, c->DeltaCount});
    return all;
}

Acquisitions GetAcquiredArtifacts(List<Ref<ArtifactChangeBase>> artifactChanges) {
    return Gains<Blueprint::Artifact>(
        artifactChanges, &ArtifactChangeBase::ArtifactItemChangeCount, &ArtifactItemChangeCount::ArtifactRef);
}

Acquisitions GetAcquiredSpecialties(List<Ref<SpecialtyChangeBase>> specialtyChanges) {
    return Gains<Blueprint::Specialty>(
        specialtyChanges, &SpecialtyChangeBase::SpecialtyItemChangeCount, &SpecialtyItemChangeCount::SpecialtyRef);
}

Acquisitions GetAcquiredEquipments(List<Ref<ClothBagChangeBase>> clothBagChanges) {
    return Gains<Blueprint::Equipment>(
        clothBagChanges, &ClothBagChangeBase::ClothBagChangeItemCount, &ClothBagChangeItemCount::EquipmentRef);
}
}
