#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "state/avatar/storage_data.h"

class ShopData;

Ref<ShopData> ShopAroundThePlayer(); // null unless the player is in the clothes shop or the furniture shop
std::string ModelOnStand(const Blueprint::Furniture& piece); // some bring what they need to stand, as pictures a wall

// Tells whoever touches a thing in a shop which of the goods it is.
class ShopDisplay final : public Component {
public:
    int slotNo = 0;
    int32_t refId = 0;
    StorageType storageType = {};
    Orvo::ShopItemState sellingState = {};
    Ref<Orvo::AvatarBaseInfo> buyerInfo; // may be null

    int64_t BuyerId() const; // 0: nobody
};
