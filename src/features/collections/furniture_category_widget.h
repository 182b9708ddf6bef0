// The furniture sets, and their rewards. A piece counts even if the player no longer owns it.
#pragma once
#include "features/collections/set_collection.h"
#include "protocol/names.h"

class FurnitureCategoryWidget final : public SetCollectionWidget {
public:
    static constexpr char Id[] = "Furniture Category Widget";
    Ref<NetMessageContext> RequestReward(int32_t setRef) const override;

protected:
    TItemType Kind() const override { return TItemType::Furniture; }
};
