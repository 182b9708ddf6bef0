#include "features/collections/furniture_category_widget.h"
#include "engine/object/component_type.h"
#include "protocol/interior.h"
#include "requests/town/interior_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

COMPONENT(FurnitureCategoryWidget, SetCollectionWidget)

std::vector<CollectedSet> FurnitureCategoryWidget::Sets() const {
    auto rewarded = OrNew(DataManager::Instance().MyAvatar->FurnitureCollection)->RewardedList;
    return SetsOfTable<Blueprint::FurnitureCollection>(TItemType::Furniture, rewarded);
}

void FurnitureCategoryWidget::SendReward(int32_t setRef, Ref<GOAction<>> next) const {
    NetworkHelper::SendFurnitureCollectionReward(setRef, next);
}
