// The things that an answer's changes have given the player. An absent list gives none.
#pragma once
#include "protocol/names.h"
#include "state/avatar/my_avatar_data.h"
#include <vector>

namespace DataHelper {
using Acquisitions = std::vector<MyAvatarData::AssetAcquisition>;

// Gains of one crop, or of one thing in the barn, are added up.
Acquisitions GetAcquiredItems(List<Ref<Orvo::SiloChangeBase>> siloChanges, List<Ref<Orvo::BarnChangeBase>> barnChanges,
    List<Ref<Orvo::FurnitureChangeBase>> furnitureChanges);

// One for each change that is a gain.
Acquisitions GetAcquiredFurnitures(List<Ref<Orvo::FurnitureChangeBase>> furnitureChanges);
Acquisitions GetAcquiredTickets(List<Ref<Orvo::TicketChangeBase>> ticketChanges);
Acquisitions GetAcquiredArtifacts(List<Ref<Orvo::ArtifactChangeBase>> artifactChanges);
Acquisitions GetAcquiredSpecialties(List<Ref<Orvo::SpecialtyChangeBase>> specialtyChanges);
Acquisitions GetAcquiredEquipments(List<Ref<Orvo::ClothBagChangeBase>> clothBagChanges);
}
