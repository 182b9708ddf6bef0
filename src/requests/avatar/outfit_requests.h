// Requests about the player's look and clothes. After the answer to the latest one about the look the character shows what
// the server has, so a refusal ends a preview; after a success the portrait is new. Only a screen on which the player tries
// something else on by then keeps that on him until it closes. Those that name hair and face send nothing while another of
// them is under way: LockStorage->Makeover.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Face, hair and their colours are those of `look`. The first new origin is free, the others cost crystals.
void SendOutfitOriginReplace(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> look);
void SendOutfitOriginReplaceCrystal(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> look);
Ref<NetMessageContext> SendOutfitBeautyReplace(Ref<Orvo::AvatarOutfit> look);

Ref<NetMessageContext> SendOutfitAdd(int32_t equipmentRef);
Ref<NetMessageContext> SendOutfitRemove(Blueprint::Socket socket);

Ref<NetMessageContext> SendClothCabinetAddItem(int32_t equipmentRef); // one piece, from the bag
Ref<NetMessageContext> SendClothBagAddItem(int32_t equipmentRef);     // one piece, from the cabinet
Ref<NetMessageContext> SendClothBagCapacityExpand(int32_t clothBagRef, Blueprint::ClothBagType type);
Ref<NetMessageContext> SendClothCollectionReward(int32_t collectionRef);
}
