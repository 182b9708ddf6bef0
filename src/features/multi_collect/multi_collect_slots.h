// The rows and cells of the screen that collects everything at once. A tap selects, by the screen above them.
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

// A producer, grey while nothing of it is selected, and a line of its products. One with many takes several rows.
class MultiCollectProducerSlot final : public Component {
public:
    static constexpr size_t ProductsPerRow = 8; // as the template has cells

    void Show(Ref<ProducerCellData> producer, size_t firstProduct);
    void OnClickProducer();

private:
    Child<TextureView> image{"BG/Image"};
    Child<SpriteView> frame{"BG"};
    Child<SceneObject> productGrid{"Products"};
    Ref<ProducerCellData> data;
};
