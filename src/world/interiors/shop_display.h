#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "state/avatar/storage_data.h"

class ShopData;

Ref<ShopData> CurrentShop(); // null unless the player is in the clothes shop or the furniture shop
// Returns the name of the model that a shop displays for this furniture. Some furniture has a special model, such as a
// picture with a wall to hang on.
std::string DisplayModelName(const Blueprint::Furniture& piece);

// Stores which item an object in a shop represents. It is read when the player touches the object.
class ShopDisplay final : public Component {
public:
    int slotNo = 0;
    int32_t refId = 0;
    StorageType storageType = {};
    Orvo::ShopItemState sellingState = {};
    Ref<Orvo::AvatarBaseInfo> buyerInfo; // may be null

    int64_t BuyerId() const; // 0: no buyer
};
