// These functions return the items that the player has gained through the changes in a server response. A null list
// counts as empty.
#pragma once
#include "protocol/names.h"
#include "state/avatar/my_avatar_data.h"
#include <vector>

namespace DataHelper {
using Acquisitions = std::vector<MyAvatarData::AssetAcquisition>;

// Returns one entry for each crop or barn item, with the sum of its gains, and one for each gain of furniture.
Acquisitions GetAcquiredItems(List<Ref<Orvo::SiloChangeBase>> siloChanges, List<Ref<Orvo::BarnChangeBase>> barnChanges,
    List<Ref<Orvo::FurnitureChangeBase>> furnitureChanges);

// These functions return one entry for each gain, even if several gains are of the same item.
Acquisitions GetAcquiredFurnitures(List<Ref<Orvo::FurnitureChangeBase>> furnitureChanges);
Acquisitions GetAcquiredTickets(List<Ref<Orvo::TicketChangeBase>> ticketChanges);
Acquisitions GetAcquiredArtifacts(List<Ref<Orvo::ArtifactChangeBase>> artifactChanges);
Acquisitions GetAcquiredSpecialties(List<Ref<Orvo::SpecialtyChangeBase>> specialtyChanges);
Acquisitions GetAcquiredEquipments(List<Ref<Orvo::ClothBagChangeBase>> clothBagChanges);
}
