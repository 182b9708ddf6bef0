// Requests about the player's appearance and clothes. After the response to the latest change of appearance, the
// character shows the outfit stored by the server, so a refusal ends the preview. However, if the player is already
// trying on something else in a screen, that preview stays until the screen closes. On success, the portrait is also
// updated. Requests that contain hair and face aren't sent while another one is pending (LockStorage->Makeover).
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// These change the player's face and hair to those of `look`. The first two also change the gender. The first change of
// gender is free. Later ones need the second function, and cost crystals.
void SendOutfitOriginReplace(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> look);
void SendOutfitOriginReplaceCrystal(Blueprint::Gender gender, Ref<Orvo::AvatarOutfit> look);
Ref<NetMessageContext> SendOutfitBeautyReplace(Ref<Orvo::AvatarOutfit> look);

Ref<NetMessageContext> SendOutfitAdd(int32_t equipmentRef);
Ref<NetMessageContext> SendOutfitRemove(Blueprint::Socket socket);

Ref<NetMessageContext> SendClothCabinetAddItem(int32_t equipmentRef); // moves one item from the bag to the cabinet
Ref<NetMessageContext> SendClothBagAddItem(int32_t equipmentRef);     // moves one item from the cabinet to the bag
Ref<NetMessageContext> SendClothBagCapacityExpand(int32_t clothBagRef, Blueprint::ClothBagType type);
Ref<NetMessageContext> SendClothCollectionReward(int32_t collectionRef);
}
