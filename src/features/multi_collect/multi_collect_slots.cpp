/*
 * Shows producers and their products in the cells of the list and passes taps on to the
 * MultiCollectWidget. The cells keep references to the widget's own data, so a tap hands back the
 * very object that was shown. They don't change the selection themselves: the widget does, and
 * then fills the cells again through Show.
 */
#include "features/multi_collect/multi_collect_slots.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/multi_collect/multi_collect_widget.h"
#include "protocol/factory.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"

COMPONENT(MultiCollectProductSlot, Component, (), (OnClickProduct))
COMPONENT(MultiCollectProducerSlot, Component, (), (OnClickProducer))

void MultiCollectProductSlot::Show(Ref<ProductCellData> product) {
    data = product;
    item->SetItem(TItemType::Stuff, data->RefID, data->Count);
    selected->SetActive(data->IsSelected);
}

void MultiCollectProductSlot::OnClickProduct() {
    object->GetInParents<MultiCollectWidget>()->ToggleProduct(*data);
    UITouches->IgnoreSecondTap(object);
}

static Ref<gfx::Image> PictureOf(const ProducerCellData& producer) {
    if (producer.ProducerType == Blueprint::MultiCollectType::FarmCrop)
        return ResourceHelper::GetStuffIconTextureById(producer.RefID);
    // For a factory, ID is its number among the player's factories, not a table row. The picture
    // follows the skin that the factory has on now.
    auto skin = At(DataManager::Instance().Factories, int64_t(producer.ID))->ActiveSkinRef;
    return ResourceHelper::GetFactoryIconTextureByName(skin->BundleNumber, skin->Name);
}

void MultiCollectProducerSlot::Show(Ref<ProducerCellData> producer, size_t firstProduct) {
    data = producer;
    image->texture = PictureOf(*data);
    image->gray = data->SelectedCount() > 0 ? 0 : 1;
    frame->gray = data->SelectedCount() == data->TotalCount() ? 0 : 1;
    // The image is a child of this frame, so the further rows of a producer show neither.
    frame->SetActive(firstProduct == 0);
    // With 11 products and a firstProduct of 8, the first three cells show the products 8 to 10,
    // and the other five are hidden.
    for (size_t index = firstProduct; auto& cell : productGrid->Children()) {
        cell->SetActive(index < data->ProductList.size());
        if (cell->ActiveSelf()) cell->Get<MultiCollectProductSlot>()->Show(data->ProductList[index]);
        ++index;
    }
}

void MultiCollectProducerSlot::OnClickProducer() {
    object->GetInParents<MultiCollectWidget>()->ToggleProducer(*data);
    UITouches->IgnoreSecondTap(frame->object);
}
