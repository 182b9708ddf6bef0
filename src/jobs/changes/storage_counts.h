// One change of an item's count, applied to the player's storage of its kind. A new count of 0 removes the item.
#pragma once
#include "protocol/names.h"

class MyAvatarData;

namespace DataHelper {
void ChangeSiloCount(Ref<MyAvatarData> avatarData, Ref<Orvo::SiloItemChangeCount> change);
void ChangeBarnCount(Ref<MyAvatarData> avatarData, Ref<Orvo::BarnItemChangeCount> change);
void ChangeFurnitureCount(Ref<MyAvatarData> avatarData, Ref<Orvo::FurnitureItemChangeCount> change);
void ChangeArtifactCount(Ref<MyAvatarData> avatarData, Ref<Orvo::ArtifactItemChangeCount> change);
void ChangeSpecialtyCount(Ref<MyAvatarData> avatarData, Ref<Orvo::SpecialtyItemChangeCount> change);
void ChangeTicketCount(Ref<MyAvatarData> avatarData, Ref<Orvo::TicketItemChangeCount> change);
// Changes nothing when the player has no bag of that type.
void ChangeClothBagItemCount(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothBagChangeItemCount> change);
}
