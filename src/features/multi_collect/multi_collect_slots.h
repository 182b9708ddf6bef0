// The rows and cells of the screen that collects everything at once. A tap selects, by the screen above them.
#pragma once
#include "features/multi_collect/ready_products.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"

class MultiCollectProductSlot final : public Component {
public:
    void Show(Ref<ProductCellData> product);
    void OnClickProduct();

private:
    Child<TItemView> item{""};
    Child<SceneObject> selected{"Selected"};
    Ref<ProductCellData> data;
};

// A producer, grey while nothing of it is selected, and its products.
class MultiCollectProducerSlot final : public Component {
public:
    void Show(Ref<ProducerCellData> producer);
    void OnClickProducer();

private:
    Child<TextureView> image{"BG/Image"};
    Child<SpriteView> frame{"BG"};
    Child<ScrollGrid> productGrid{"Products"};
    Ref<ProducerCellData> data;
};
