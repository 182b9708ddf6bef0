#include "features/collections/equipment_category_widget.h"
#include "engine/object/component_type.h"
#include "features/collections/equipment_preview_widget.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "requests/avatar/outfit_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"

COMPONENT(EquipmentCategoryWidget, SetCollectionWidget)

std::vector<CollectedSet> EquipmentCategoryWidget::Sets() const {
    auto rewarded = OrNew(DataManager::Instance().MyAvatar->ClothCollection)->RewardedList;
    std::vector<CollectedSet> sets;
    for (auto [id, row] : Table<Blueprint::ClothCollection>())
        sets.push_back({id, L10N(row)->ExtName, PiecesOfSet(TItemType::Equipment, *row), row->RewardCrystal,
            /*isRewarded=*/std::ranges::count(OrEmpty(rewarded), id) > 0});
    return sets;
}

void EquipmentCategoryWidget::SendReward(int32_t setRef, Ref<GOAction<>> next) const {
    NetworkHelper::SendClothCollectionReward(setRef, next);
}

void EquipmentCategoryWidget::ShowPreview(int32_t setRef) const {
    auto& widgets = WidgetManager::Instance();
    if (widgets.IsActive(EquipmentPreviewWidget::Id)) return;
    widgets.Show<EquipmentPreviewWidget>(
        [=](auto screen) { screen->equipmentCategoryRef = Row<Blueprint::ClothCollection>(setRef); });
}
