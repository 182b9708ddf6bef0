/*
 * Supplies the clothing-specific parts of the set collection screen: the reward request and the
 * preview.
 */
#include "features/collections/equipment_category_widget.h"
#include "engine/object/component_type.h"
#include "features/collections/equipment_preview_widget.h"
#include "net/net_message_context.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "requests/avatar/outfit_requests.h"
#include "ui/framework/widget_manager.h"

COMPONENT(EquipmentCategoryWidget, SetCollectionWidget)

Ref<NetMessageContext> EquipmentCategoryWidget::RequestReward(int32_t setRef) const {
    // Returns the request's context, so that the caller can follow its outcome.
    return NetworkHelper::SendClothCollectionReward(setRef);
}

void EquipmentCategoryWidget::ShowPreview(int32_t setRef) const {
    auto& widgets = WidgetManager::Instance();
    // While a preview is already open, another call leaves it and its set unchanged.
    if (widgets.IsActive(EquipmentPreviewWidget::Id)) return;
    widgets.Show<EquipmentPreviewWidget>(
        [=](auto screen) { screen->equipmentCategoryRef = Row<Blueprint::ClothCollection>(setRef); });
}
