// Requests about the player's look and clothes. After the answer to the latest one about the look the character shows what
// the server has, so a refusal ends a preview; after a success the portrait is new. `next` follows any answer, and may be
// absent.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Face, hair and their colours are those of `look`. The first new origin is free, the others cost crystals.
void SendOutfitOriginReplace(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> look);
void SendOutfitOriginReplaceCrystal(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> look);
void SendOutfitBeautyReplace(Ref<Orvo::AvatarOutfit> look);

void SendOutfitAdd(int32_t equipmentRef, Ref<GOAction<>> next);
void SendOutfitRemove(Blueprint::Socket socket, Ref<GOAction<>> next);

void SendClothCabinetAddItem(int32_t equipmentRef, Ref<GOAction<>> next); // one piece, from the bag
void SendClothBagAddItem(int32_t equipmentRef, Ref<GOAction<>> next);     // one piece, from the cabinet
void SendClothBagCapacityExpand(int32_t clothBagRef, Blueprint::ClothBagType type, Ref<GOAction<>> next);
Ref<NetMessageContext> SendClothCollectionReward(int32_t collectionRef);
}
