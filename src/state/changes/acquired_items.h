// Collect the items that the player has gained through the changes in a server response. A null list yields none.
#pragma once
#include "protocol/names.h"
#include "state/avatar/my_avatar_data.h"
#include <vector>

namespace DataHelper {
using Acquisitions = std::vector<MyAvatarData::AssetAcquisition>;

// Several gains of the same crop or barn item are added up.
Acquisitions GetAcquiredItems(List<Ref<Orvo::SiloChangeBase>> siloChanges, List<Ref<Orvo::BarnChangeBase>> barnChanges,
    List<Ref<Orvo::FurnitureChangeBase>> furnitureChanges);

// Return one entry for each gain.
Acquisitions GetAcquiredFurnitures(List<Ref<Orvo::FurnitureChangeBase>> furnitureChanges);
Acquisitions GetAcquiredTickets(List<Ref<Orvo::TicketChangeBase>> ticketChanges);
Acquisitions GetAcquiredArtifacts(List<Ref<Orvo::ArtifactChangeBase>> artifactChanges);
Acquisitions GetAcquiredSpecialties(List<Ref<Orvo::SpecialtyChangeBase>> specialtyChanges);
Acquisitions GetAcquiredEquipments(List<Ref<Orvo::ClothBagChangeBase>> clothBagChanges);
}
