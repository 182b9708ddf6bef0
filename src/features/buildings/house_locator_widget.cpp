/*
 * Sets the marker's icon from the row of the player's house, read again at each view update, so a
 * changed HouseRef shows at the next one.
 */
#include "features/buildings/house_locator_widget.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"

COMPONENT(HouseLocatorWidget, PlaceLocator)

void HouseLocatorWidget::OnUpdateView() {
    PlaceLocator::OnUpdateView();
    auto row = DataManager::Instance().GetHouse()->HouseRef;
    icon->texture = ResourceHelper::GetBuildingExteriorIconTextureByName(row->BundleNumber, row->Name);
}
