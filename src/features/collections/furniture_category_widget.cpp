/*
 * Connects the shared set list to furniture: claiming a set's reward sends the furniture
 * collection request for that set.
 */
#include "features/collections/furniture_category_widget.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "requests/town/interior_requests.h"

COMPONENT(FurnitureCategoryWidget, SetCollectionWidget)

Ref<NetMessageContext> FurnitureCategoryWidget::RequestReward(int32_t setRef) const {
    return NetworkHelper::SendFurnitureCollectionReward(setRef);
}
