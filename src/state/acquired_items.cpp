#include "state/acquired_items.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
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

template<class Change, class Kind> static auto OfKind(const List<Ref<Change>>& changes, Ref<Kind> Change::*kind) {
    std::vector<Ref<Kind>> found;
    if (changes)
        for (auto& change : changes)
            if ((*change).*kind) found.push_back((*change).*kind);
    return found;
}

static void AddStored(Acquisitions& all, MyAvatarData::AssetAcquisition gain) {
    if (gain.count < 1) return;
    auto same = std::ranges::find_if(
        all, [&](auto& known) { return known.blueprintType == gain.blueprintType && known.refID == gain.refID; });
    if (same == all.end()) return all.push_back(gain);
    same->count += gain.count;
    same->storageCount += gain.count;
}

template<class R, class Kind> static Acquisitions FirstHeld(const std::vector<Ref<Kind>>& counts, int32_t Kind::*ref) {
    if (counts.empty() || counts[0]->NewItemCount < 1) return {};
    return {{typeid(R), (*counts[0]).*ref, counts[0]->NewItemCount}};
}

Acquisitions GetAcquiredItems(List<Ref<SiloChangeBase>> siloChanges, List<Ref<BarnChangeBase>> barnChanges,
    List<Ref<FurnitureChangeBase>> furnitureChanges) {
    Acquisitions all;
    for (auto& c : OfKind(siloChanges, &SiloChangeBase::SiloItemChangeCount))
        AddStored(all, {typeid(Blueprint::Crop), c->SiloItemRef, c->DeltaItemCount, c->NewTypeCount});
    for (auto& c : OfKind(barnChanges, &BarnChangeBase::BarnItemChangeCount))
        AddStored(all, {typeid(Blueprint::Stuff), c->BarnItemRef, c->DeltaItemCount, c->NewTypeCount});
    std::ranges::copy(GetAcquiredFurnitures(furnitureChanges), std::back_inserter(all));
    return all;
}

Acquisitions GetAcquiredFurnitures(List<Ref<FurnitureChangeBase>> furnitureChanges) {
    Acquisitions all;
    for (auto& c : OfKind(furnitureChanges, &FurnitureChangeBase::FurnitureItemChangeCount))
        if (c->DeltaItemCount > 0) all.push_back({typeid(Blueprint::Furniture), c->FurnitureRef, c->DeltaItemCount});
    return all;
}

Acquisitions GetAcquiredTickets(List<Ref<TicketChangeBase>> ticketChanges) {
    Acquisitions all;
    for (auto& c : OfKind(ticketChanges, &TicketChangeBase::TicketItemChangeCount))
        if (c->DeltaCount > 0) all.push_back({typeid(Blueprint::Ticket), c->TicketRef, c->DeltaCount});
    return all;
}

Acquisitions GetAcquiredArtifacts(List<Ref<ArtifactChangeBase>> artifactChanges) {
    return FirstHeld<Blueprint::Artifact>(
        OfKind(artifactChanges, &ArtifactChangeBase::ArtifactItemChangeCount), &ArtifactItemChangeCount::ArtifactRef);
}

Acquisitions GetAcquiredSpecialties(List<Ref<SpecialtyChangeBase>> specialtyChanges) {
    return FirstHeld<Blueprint::Specialty>(OfKind(specialtyChanges, &SpecialtyChangeBase::SpecialtyItemChangeCount),
        &SpecialtyItemChangeCount::SpecialtyRef);
}

Acquisitions GetAcquiredEquipments(List<Ref<ClothBagChangeBase>> clothBagChanges) {
    return FirstHeld<Blueprint::Equipment>(
        OfKind(clothBagChanges, &ClothBagChangeBase::ClothBagChangeItemCount), &ClothBagChangeItemCount::EquipmentRef);
}
}
