// The rows and cells of the MultiCollectWidget. When the player taps one, the widget selects or deselects it.
#pragma once
#include "features/multi_collect/ready_products.h"
#include "ui/framework/items/t_item_view.h"

class MultiCollectProductSlot final : public Component {
public:
    void Show(Ref<ProductCellData> product);
    void OnClickProduct();

private:
    Child<TItemView> item{""};
    Child<SceneObject> selected{"Selected"};
    Ref<ProductCellData> data;
};

// Shows a producer and its products. The producer's icon is grey while no product is selected. A producer with many
// products takes several rows.
class MultiCollectProducerSlot final : public Component {
public:
    static constexpr size_t ProductsPerRow = 8; // the number of cells in the template

    void Show(Ref<ProducerCellData> producer, size_t firstProduct);
    void OnClickProducer();

private:
    Child<TextureView> image{"BG/Image"};
    Child<SpriteView> frame{"BG"};
    Child<SceneObject> productGrid{"Products"};
    Ref<ProducerCellData> data;
};
