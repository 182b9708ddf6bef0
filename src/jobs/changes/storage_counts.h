// Each function applies one change of an item's count to the player's storage. A new count of 0 removes the item.
#pragma once
#include "protocol/list_search.h"
#include "protocol/names.h"

class MyAvatarData;

namespace DataHelper {
void ChangeSiloCount(Ref<MyAvatarData> avatarData, Ref<Orvo::SiloItemChangeCount> change);
void ChangeBarnCount(Ref<MyAvatarData> avatarData, Ref<Orvo::BarnItemChangeCount> change);
void ChangeFurnitureCount(Ref<MyAvatarData> avatarData, Ref<Orvo::FurnitureItemChangeCount> change);
void ChangeArtifactCount(Ref<MyAvatarData> avatarData, Ref<Orvo::ArtifactItemChangeCount> change);
void ChangeSpecialtyCount(Ref<MyAvatarData> avatarData, Ref<Orvo::SpecialtyItemChangeCount> change);
void ChangeTicketCount(Ref<MyAvatarData> avatarData, Ref<Orvo::TicketItemChangeCount> change);
// Ignores the change if the player has no bag of that type.
void ChangeClothBagItemCount(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothBagChangeItemCount> change);

// Adds IDs to a record of what the player has ever owned, such as clothes. Creates the record if it is null.
template<class R> void AddToRecord(Ref<R>& record, List<int32_t> R::* ids, List<int32_t> added) {
    if (!record) record = New<R>();
    auto all = (*record).*ids = OrEmpty((*record).*ids);
    for (int32_t id : OrEmpty(added)) all.push_back(id);
}

// Applies any change to the clothes: a count, a bag's size, or the record of what the player has ever owned.
void ChangeClothBag(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothBagChangeBase> change);
void ChangeClothCabinet(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothCabinetChangeBase> change);
}
