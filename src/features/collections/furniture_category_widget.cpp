#include "features/collections/furniture_category_widget.h"
#include "engine/object/component_type.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "requests/town/interior_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

COMPONENT(FurnitureCategoryWidget, SetCollectionWidget)

std::vector<CollectedSet> FurnitureCategoryWidget::Sets() const {
    auto rewarded = OrNew(DataManager::Instance().MyAvatar->FurnitureCollection)->RewardedList;
    std::vector<CollectedSet> sets;
    for (auto [id, row] : Table<Blueprint::FurnitureCollection>())
        sets.push_back({id, L10N(row)->ExtName, PiecesOfSet(TItemType::Furniture, *row), row->RewardCrystal,
            /*isRewarded=*/std::ranges::count(OrEmpty(rewarded), id) > 0});
    return sets;
}

void FurnitureCategoryWidget::SendReward(int32_t setRef, Ref<GOAction<>> next) const {
    NetworkHelper::SendFurnitureCollectionReward(setRef, next);
}
